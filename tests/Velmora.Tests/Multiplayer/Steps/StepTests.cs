/*
 * Plays the steps that two players take together over a simulated line, once for each of many
 * seeds, and checks that both reach the end with matching results. PlayAll gives the same story to
 * both players, each with a CommonSteps of its own, and the story writes what came out into Told.
 * After each run the two lists are compared, for equality unless a test brings its own comparison.
 * Work that has to go on beside a waiting step, such as answering or tapping, is started as a
 * second task on the player.
 */
using System.Collections;
using Velmora.Core.Constants;
using Velmora.Multiplayer.Steps;

namespace Velmora.Tests.Multiplayer.Steps;

/// <summary>
/// Whatever the frames and the line do, two players never get stuck, and both come to one result. <c>STEP_RUNS=6000 dotnet test</c>
/// tries more than a few hundred times.
/// </summary>
public sealed class StepTests
{
    private const int Runs = 300;

    private static void PlayAll(Func<SimulatedPlayer, CommonSteps, IEnumerator> story, Action<SimulatedPlayer, SimulatedPlayer>? compare = null)
    {
        // A value of STEP_RUNS that is no whole number throws, and 0 plays nothing and passes.
        int runs = int.Parse(Environment.GetEnvironmentVariable("STEP_RUNS") ?? $"{Runs}");
        for (int seed = 0; seed < runs; seed++)
        {
            // The seed settles the line's delays and breaks, the frame lengths and the players'
            // draws, so the number in the failure message is the one to play again.
            var line = new SimulatedLine(seed);
            bool isOver = line.Play(player => story(player, new CommonSteps(player)));

            Assert.True(isOver, $"Run {seed} is stuck: {line.First.Own} and {line.Second.Own}");
            (compare ?? Agree)(line.First, line.Second);
        }

        static void Agree(SimulatedPlayer first, SimulatedPlayer second) => Assert.Equal(first.Told, second.Told);
    }

    [Fact]
    public void At_a_common_point_each_knows_the_flags_that_the_partner_had_there()
    {
        PlayAll(Story);

        static IEnumerator Story(SimulatedPlayer player, CommonSteps steps)
        {
            for (int point = 1; point <= 8; point++)
            {
                yield return player.Dawdle();
                // The flag is set before the meeting and the partner's is read right after it. At
                // point 3, reading 2 would mean that the partner's flags came too late, and 4 that
                // they were taken from beyond the point.
                player.OwnFlags.Apply($"at={point}");
                yield return SyncPoint.Meet(steps, player.Dawdle);
                player.Told.Add($"{player.PartnerFlags.Get("at")}");
                Assert.Equal(point, player.PartnerFlags.Get("at"));
            }
        }
    }

    /// <summary>
    /// The first type goes to the player with the last word. In the last case that one plays Solo,
    /// and the other is the Viewer.
    /// </summary>
    [Theory]
    [InlineData(PlayType.Group, PlayType.Group, false)]
    [InlineData(PlayType.Group, PlayType.Group, true)]
    [InlineData(PlayType.Solo, PlayType.Viewer, false)]
    public void A_choice_ends_alike_for_both(PlayType first, PlayType second, bool isServerKind)
    {
        PlayAll(Story);

        IEnumerator Story(SimulatedPlayer player, CommonSteps steps)
        {
            for (int count = 0; count < 6; count++)
            {
                yield return player.Dawdle();
                // CanPay is drawn anew at each call and says yes three times in four, so the two
                // players often disagree on what can be paid.
                var choice = new ChoiceStep(steps, player.HasLastWord ? first : second)
                {
                    OnMet = static () => { },
                    CanPay = _ => player.Next(4) > 0,
                    Pay = Pay,
                    ShowPartnerAnswer = _ => player.Dawdle(),
                    AskAgain = static (_, _) => { },
                };
                // Run holds up the story until the choice is over, so the answers have to come
                // from a task of their own, which ends once something is taken.
                player.Start(Answer(choice));
                yield return choice.Run();
                // Players who took different options both write "differ", since writing the
                // options themselves would make the lists unequal.
                player.Told.Add(choice.Taken == ChoiceStep.Abort ? "abort" : choice.IsMatch ? $"{choice.Taken}" : "differ");
            }

            IEnumerator Pay(int option, Action<bool> onPaid)
            {
                yield return player.Dawdle();

                // Who can pay does so where the partner can, too, and not otherwise.
                if (isServerKind)
                    player.Told.Add($"paid {option}");

                // With isServerKind the payment always succeeds. Otherwise each player draws for
                // itself and fails one time in four, which is why "paid" is not written then.
                onPaid(isServerKind || player.Next(4) > 0);
            }

            IEnumerator Answer(ChoiceStep choice)
            {
                while (choice.Taken == 0)
                {
                    yield return player.Dawdle();
                    // Abort, NoWay and ReadOn each come up one time in nine. The other six draws
                    // are split evenly between options 1 and 2, which makes a third for each.
                    choice.Answer(player.Next(9) switch
                    {
                        0 => ChoiceStep.Abort,
                        1 => ChoiceStep.NoWay,
                        2 => ChoiceStep.ReadOn,
                        _ => 1 + player.Next(2),
                    });
                }
            }
        }
    }

    [Fact]
    public void A_challenge_is_won_when_both_have_won()
    {
        PlayAll(Story);

        static IEnumerator Story(SimulatedPlayer player, CommonSteps steps)
        {
            for (int count = 0; count < 6; count++)
            {
                var challenge = new TimingStep(steps);
                yield return challenge.Begin();
                yield return player.Dawdle();
                bool own = player.Next(2) == 0;
                bool partner = false;
                yield return challenge.Decide(own, won => partner = won);
                // If only one has won, that player works out true and false, the other false and
                // true, and both write False.
                player.Told.Add($"{own && partner}");
            }
        }
    }

    [Fact]
    public void Taps_into_one_gauge_count_alike_for_both_and_begin_anew_once_when_the_line_breaks()
    {
        PlayAll(Story);

        static IEnumerator Story(SimulatedPlayer player, CommonSteps steps)
        {
            const int Target = 40;
            const double Limit = 4;
            for (int count = 0; count < 4; count++)
            {
                yield return player.Dawdle();
                double end = 0;
                var taps = new RapidTapStep(steps, player)
                {
                    Target = Target,
                    CountDown = () =>
                    {
                        // The end is set anew each time CountDown is called, so a count that
                        // begins again gets a new limit. The dawdling that follows comes off the
                        // four seconds.
                        end = player.Now + Limit;
                        return player.Dawdle();
                    },
                    TellBreak = _ => player.Dawdle(),
                };
                bool isOver = false;
                player.Start(Tap());
                yield return taps.Run();
                // This ends the Tap task. Without it the player would stay busy, and the run would
                // count as stuck.
                isOver = true;
                (int own, int partner) = taps.Counts ?? default;
                // Both write the count of the player with the last word first. With 22 and 18
                // taps, one holds (22, 18) and the other (18, 22), which is turned round.
                player.Told.Add($"{taps.HasWon} {(player.HasLastWord ? (own, partner) : (partner, own))}");
                // A win needs exactly 40 counted taps, none beyond the target. Where Counts is
                // null both numbers are 0, which is only accepted without a win.
                Assert.True(!taps.HasWon || own + partner == Target);

                IEnumerator Tap()
                {
                    while (!isOver)
                    {
                        if (player.Next(10) == 0)
                            taps.Tap();

                        // The gauge is looked at before the clock, so a gauge that is full in the
                        // very frame in which time runs out still wins.
                        if (taps.Taps + taps.PartnerTaps >= Target)
                            taps.Finish(hasWon: true);
                        else if (player.Now >= end)
                            taps.Finish(hasWon: false);

                        yield return null;
                    }
                }
            }
        }
    }

    [Fact]
    public void Whoever_watches_a_lock_takes_the_result_of_the_one_who_turns_it()
    {
        PlayAll(Story);

        static IEnumerator Story(SimulatedPlayer player, CommonSteps steps)
        {
            for (int count = 0; count < 6; count++)
            {
                (int result, string input) = (0, "");
                var dials = new LockStep(steps);
                yield return dials.Open();
                // Only the player with the last word draws a result and an input. The other starts
                // from 0 and an empty text and can learn them only through the callback of Watch.
                if (player.HasLastWord)
                {
                    yield return player.Dawdle();
                    (result, input) = (player.Next(3), $"{player.Next(1000)}");
                    dials.Turn(input, seconds: count);
                    yield return dials.Solve(result, input);
                }
                else
                {
                    yield return dials.Watch((solved, on) => (result, input) = (solved, on));
                }

                yield return player.Dawdle();
                yield return dials.Close();
                player.Told.Add($"{result} {input}");
            }
        }
    }

    [Fact]
    public void The_server_hears_of_a_chapters_end_also_when_the_speaker_changes()
    {
        PlayAll(Story, static (first, second) =>
        {
            // Each entry is the player's own answer, a slash and the partner's, so the two must
            // mirror each other: "2/" on one side belongs to "/2" on the other. Zip drops nothing,
            // since a finished run has four entries on both sides.
            foreach ((string one, string other) in first.Told.Zip(second.Told))
                Assert.Equal(one.Split('/').Reverse(), other.Split('/'));

            // A lone slash would mean that neither had an answer. Looking at one player is enough,
            // as the other's entries are mirrored.
            Assert.DoesNotContain("/", first.Told);
        });

        static IEnumerator Story(SimulatedPlayer player, CommonSteps steps)
        {
            for (int chapter = 1; chapter < 5; chapter++)
            {
                yield return player.Dawdle();
                // IsSpeaker is a function because IsMaster changes with each break, also while the
                // step is running.
                var end = new ChapterEndStep(steps)
                {
                    Save = player.Dawdle,
                    Clear = Clear,
                    IsSpeaker = () => player.IsMaster,
                };
                yield return end.Run();
                player.Told.Add($"{end.Answers.Own}/{end.Answers.Partner}");
                yield return player.Dawdle();
                end.Choose();
                // The partner's choice comes over the line, so a choice that got lost for good
                // would show as a stuck run.
                while (!end.HasPartnerChosen)
                    yield return null;

                IEnumerator Clear(Action<string> onAnswer)
                {
                    yield return player.Dawdle();
                    onAnswer($"{chapter}");
                }
            }
        }
    }

    [Fact]
    public void Two_games_begin_with_one_number_wherever_each_of_them_was()
    {
        PlayAll(Story);

        static IEnumerator Story(SimulatedPlayer player, CommonSteps steps)
        {
            for (int start = 0; start < 5; start++)
            {
                // The game is left anywhere, by one also for good.
                if (player.Next(3) == 0)
                {
                    // Both the values shown to the partner and the player's CommonSteps are
                    // replaced, as after a new start of the game.
                    player.ForgetAll();
                    steps = new CommonSteps(player);
                }

                // Shows up to two steps that the partner need not take as well, so the two can
                // come to Begin from different places.
                for (int left = player.Next(3); left > 0; left--)
                    steps.Next().Show(StepPhase.Syncing);

                // A start that was given up, since the server was away, can still be seen.
                if (player.Next(3) == 0)
                    steps.Begin("given up", static _ => { }).MoveNext();

                // The lobby lets nobody go on before both have heard of each other.
                for (double until = player.Now + 30; player.Now < until;)
                    yield return null;

                string place = "";
                yield return steps.Begin($"{start}", other => place = other);
                // The place has to be the one the partner gave for this start, neither "given up"
                // nor that of an earlier start.
                Assert.Equal($"{start}", place);
                yield return SyncPoint.Meet(steps);
                player.Told.Add($"{player.Own.Number}");
            }
        }
    }

    [Fact]
    public void Both_agree_or_neither_does()
    {
        // Only agreements are compared, as other ends may differ between the two. The entry
        // contains the wish, so agreeing on 1 here and on 2 there would fail.
        PlayAll(Story, static (first, second) => Assert.Equal(first.Told.Where(IsAgreed), second.Told.Where(IsAgreed)));

        static bool IsAgreed(string end) => end.StartsWith("Agreed", StringComparison.Ordinal);

        static IEnumerator Story(SimulatedPlayer player, CommonSteps steps)
        {
            for (int count = 0; count < 12; count++)
            {
                // Waits of 0 to 11 seconds let the two ask together, overlap in part or miss each
                // other.
                for (double until = player.Now + player.Next(12); player.Now < until;)
                    yield return null;

                int wish = 1 + player.Next(2);
                var agreement = new Agreement(player, () => player.Now);
                // One ask in three gets a cancel after 0 to 59 frames, which may also come when
                // the ask is already over.
                if (player.Next(3) == 0)
                    player.Start(Cancel());

                yield return agreement.Ask(wish, end => player.Told.Add($"{end} {wish}"));

                IEnumerator Cancel()
                {
                    yield return player.Dawdle();
                    agreement.Cancel();
                }
            }
        }
    }

    [Fact]
    public void Nobody_waits_for_somebody_whose_page_has_gone()
    {
        // There is nothing to compare. The test fails only if a run gets stuck.
        PlayAll(Story, static (_, _) => { });

        static IEnumerator Story(SimulatedPlayer player, CommonSteps steps)
        {
            for (int count = 0; count < 6; count++)
            {
                yield return player.Dawdle();
                IEnumerator asking = new Agreement(player, () => player.Now).Ask(wish: 1, _ => { });
                // The player with the last word asks to the end, while the other leaves with a
                // chance of one in a hundred after each frame. The sequence is moved by hand so
                // that it can be dropped halfway, and disposing a C# iterator then runs the
                // finally blocks it is in.
                while (asking.MoveNext() && (player.HasLastWord || player.Next(100) > 0))
                    yield return null;

                ((IDisposable)asking).Dispose();
            }
        }
    }
}
