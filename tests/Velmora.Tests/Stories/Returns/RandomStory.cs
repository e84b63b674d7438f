/*
 * Builds the text of a story script from a seed; the same seed gives the same script, since one
 * Random makes the draws in a fixed order. Write puts down a line and then seven parts at depth 0.
 * AddPart draws a kind of part, and the kinds with a body come back to it through AddParts, one
 * level deeper, until DeepestBlock stops them. Lines and parts take their numbers from one
 * counter, so their names do not clash.
 */
using System.Text;

namespace Velmora.Tests.Stories.Returns;

/// <summary>
/// Writes a small story of everything that a place can lie in: lines, figures, flags, choices with and without lives, branches, locks,
/// challenges and game overs. Each way through it counts a flag of its own, so whatever happens twice or not at all shows.
/// </summary>
internal sealed class RandomStory(int seed)
{
    private const int DeepestBlock = 3;

    private readonly Random random = new(seed);
    private readonly StringBuilder script = new();
    /// <summary>
    /// The last number given out. The opening line takes 1, so the first part is 2 and has a lower
    /// number to ask for in its condition.
    /// </summary>
    private int parts;

    public static string Write(int seed)
    {
        var story = new RandomStory(seed);
        story.AddLine();
        for (int i = 0; i < 7; i++)
            story.AddPart(depth: 0);

        return story.script.ToString();
    }

    private void Add(params string[] lines)
    {
        // The script ends with a line break, so a caller can append a further command directly.
        foreach (string line in lines)
            script.Append(line).Append('\n');
    }

    private void AddLine() => Add($"() Line {++parts}.");

    private void AddPart(int depth)
    {
        int part = ++parts;
        Add($"set_expression(f{part}++)");
        // Cases 0 to 6 have no body and must stay the lowest numbers: at depth 3 the draw is from
        // 0 to 6, which ends the nesting. Above that it is from 0 to 14, where 12 to 14 make a
        // choice.
        switch (random.Next(depth < DeepestBlock ? 15 : 7))
        {
            case 0:
                Add($"canvas_add(boat, pier, {part}, {part})");
                break;
            case 1:
                Add("canvas_remove(boat)", $"background({Pick("pier", "hill")})");
                break;
            case 2:
                Add(Pick("hide_ui", "hide_text", "hide_ui(false)", "clear", "camera_effect(background, gray)", "@keeper enter", "@keeper exit"));
                break;
            case 3:
                Add("wait(0.4)");
                break;
            case 4:
                Add(Pick("barrage_QTE(targetCount:1, timeLimit:1)", "timing_QTE(pointInterval:2, successRange:180, successAngle:-90)"));
                break;
            case 5:
                Add("popup(title:Tide, content:It rises.)");
                break;
            case 6:
                AddLine();
                break;
            case 7 or 8:
                Add($"if(exp:(SYS_QTE_RESULT + f{random.Next(1, part)}) % 2 == {random.Next(2)})");
                AddBlock(depth);
                Add("else");
                AddBlock(depth);
                break;
            case 9:
                // The body counts lost before the game over leads back to the check point. With a
                // limit of 2 it runs at 0 and 1 and is passed over at 2. The count has to outlast
                // the way back, or the story would never end.
                Add($"check_point(p{part})", $"() Line {part}.", $"if(exp:lost{part} < {random.Next(1, 3)})", "{", $"set_expression(lost{part}++)");
                AddParts(depth);
                Add($"game_over(revert:p{part})", "}");
                break;
            case 10:
                Add("cryptograph(\"dial_lock_data:A,B\", \"dial_lock_code:B,A,A,A\", life_num:3, time_limit:90)", "{", $"set_expression(tries{part}++)");
                AddParts(depth);
                Add("if(exp:(SYS_CRYPTOGRAPH_CORRECT==0)&&(SYS_CRYPTOGRAPH_TIME_IS_UP==0))", "{", "cryptograph_back", "}", "}");
                break;
            case 11:
                // The option is named after the object, so the buoy must be on the stage before
                // the choice opens.
                Add("canvas_add(buoy, hill, 414, 736)", "choice(type:objects)", "{", "buoy");
                AddBlock(depth);
                Add("}", "canvas_remove(buoy)");
                break;
            default:
                AddChoice(part, depth);
                break;
        }
    }

    private void AddChoice(int part, int depth)
    {
        Add(Pick("choice", "choice(lifeNum:3)", "choice(saveSelection:true)", "choice(timeLimit:90)", "choice(endScreenClear:true)"), "{");
        for (int option = random.Next(1, 4); option > 0; option--)
        {
            Add($"Way {option}");
            if (random.Next(4) == 0)
                continue;

            Add("{", $"set_expression(w{part}_{option}++)");
            AddParts(depth);
            if (random.Next(3) == 0)
                Add("choice_restart");

            Add("}");
        }

        // The last option has no body, so there is a way out even if all the others restart the
        // choice.
        Add("Go on", "}", "reset_expression(choice:true)");
    }

    private void AddBlock(int depth)
    {
        Add("{");
        AddParts(depth);
        Add("}");
    }

    private void AddParts(int depth)
    {
        for (int i = random.Next(3); i > 0; i--)
            AddPart(depth + 1);
    }

    private string Pick(params string[] lines) => lines[random.Next(lines.Length)];
}
