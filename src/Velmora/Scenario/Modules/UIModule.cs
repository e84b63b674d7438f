using System.Collections;
using System.Numerics;
using System.Xml;
using Velmora.Core.Util.Files;
using Velmora.Data.Resources;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Engine.Templates;
using Velmora.Stage;
using Velmora.UI.Framework;
using Velmora.UI.Game;
using Velmora.UI.Game.Screens;
using Velmora.Wire;

namespace Velmora.Scenario.Modules;

/// <summary>What the story does with the interface: its lines, popups, fades, flashes and quakes.</summary>
public sealed partial class UIModule : ModuleBase<UIModule>
{
    private const float FadeTime = 0.5f;

    /// <summary>What speakers are called on their name plates; read when the first line is shown.</summary>
    private Dictionary<string, string>? nicknames;

    /// <summary>Runs from the moment that the script asks for a popup until the player has closed it.</summary>
    private FrameTask? popup;

    private HXUIModal? loading;

    /// <summary>The script wants a dark screen now.</summary>
    public static bool IsDark => SceneStateManager.GetState().GetPermanent<PermanentState>().isDark;

    /// <summary>The script wants no buttons now.</summary>
    public static bool HidesButtons => SceneStateManager.GetState().GetPermanent<PermanentState>().uiHidden;

    /// <summary>What stands on the name plate of whom the script calls so.</summary>
    public static string GetSpeakerName(string speaker) =>
        GameManager.ReplacePlayerName(StoryTexts.BreakLines(FindInstance()?.FindNickname(speaker) ?? speaker).Replace('\n', ' '));

    /// <summary>Empties the stage. A fade that has not begun yet is dropped; one that was there before stays.</summary>
    public static void ClearStage()
    {
        bool isDark = SceneStateManager.GetState().GetImmediate<ImmediateState>().wasDark ?? IsDark;
        StagePlaces known = SceneStateManager.GetState().GetPermanent<StagePlaces>();
        SceneStateManager.ResetState();
        SceneStateManager.GetState().GetPermanent<PermanentState>().isDark = isDark;
        SceneStateManager.GetState().GetPermanent<StagePlaces>().places = known.places;
    }

    public override bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine)
    {
        switch (name)
        {
            case "content":
                PermanentState line = state.GetPermanent<PermanentState>();
                (line.speaker, line.text, line.characterId, line.position) = (args[0], args[1], args[2], args[3]);
                Hide(state, text: false);
                state.GetImmediate<ImmediateState>().restartText = true;
                break;
            case "hide_text":
                Hide(state, text: args.Count == 0 || ParseBool(args[0], false));
                break;
            case "hide_ui":
                Hide(state, ui: args.Count == 0 || ParseBool(args[0], false));
                break;
            case "popup":
                OrderedDictionary<string, string> texts = ParseArgs(args, 0, "title", "content");
                state.GetImmediate<ImmediateState>().popup =
                    new ImmediateState.Popup { title = texts.GetValueOrDefault("title"), content = texts.GetValueOrDefault("content") };
                SceneStateManager.RequestApply();
                break;
            case "show_loading":
                state.GetImmediate<ImmediateState>().showLoading = true;
                break;
            case "hide_loading":
                state.GetImmediate<ImmediateState>().hideLoading = true;
                break;
            case "flash":
                state.GetImmediate<ImmediateState>().flash = true;
                state.GetImmediate<ImmediateState>().flashColor = ReadColor(ParseArgs(args, 0, "r", "g", "b"));
                NoteDarkness(state);
                break;
            case "fadein":
                state.GetImmediate<ImmediateState>().fade = FadeScreenUI.FadeType.IN;
                NoteDarkness(state);
                break;
            case "fadeout":
                state.GetImmediate<ImmediateState>().fade = FadeScreenUI.FadeType.OUT;
                NoteDarkness(state);
                break;
            case "quake":
                state.GetImmediate<ImmediateState>().quake = ReadQuake(args);
                break;
            default:
                return false;
        }

        return true;
    }

    public override void ApplyState(CommandEngine engine, SceneState target, SceneState applied)
    {
        PermanentState wanted = target.GetPermanent<PermanentState>();
        PermanentState shown = applied.GetPermanent<PermanentState>();
        ImmediateState immediate = target.GetImmediate<ImmediateState>();
        if (GameUIManager.FindInstance() is not { } ui)
            return;

        // Somebody may say the same twice.
        if (wanted.text != shown.text || wanted.speaker != shown.speaker || immediate.restartText)
        {
            // A scene that was cleared has no line; the box is hidden then, and keeps those that were read.
            if (wanted.text is not null)
                ShowLine(ui, wanted, wanted.text);

            (shown.text, shown.speaker) = (wanted.text, wanted.speaker);
        }

        if (wanted.Hidden != shown.Hidden)
        {
            (shown.textHidden, shown.uiHidden, shown.hasUILastWord) = wanted.Hidden;
            ui.Hide(wanted.textHidden, wanted.uiHidden, wanted.hasUILastWord);
        }

        if (immediate.popup is { } message)
            popup = StartTask(ShowPopup(message));

        if (immediate.showLoading)
            loading = loading.Alive() ?? GlobalSceneManager.ShowLoading();

        if (immediate.hideLoading)
        {
            loading.Alive()?.Hide();
            loading = null;
        }

        if (immediate.fade is { } fade)
            ui.FadeScreen?.Fade(fade, FadeTime, onFinish: null, FadeScreenUI.FadeColor.BLACK);

        if (immediate.flash)
            ui.FadeScreen?.Flash(immediate.flashColor.X, immediate.flashColor.Y, immediate.flashColor.Z, onFinish: null);

        if (immediate.quake is { } quake)
            CameraManager.FindInstance()?.Quake(quake.time, quake.orientation, quake.amount);

        if (immediate.restartText)
            ui.RestartTextAnimation();
    }

    public override void StateFromJSON(string json, SceneState state) => ReadStates<PermanentState, ImmediateState>(json, state);

    /// <summary>A popup holds the script until it is gone, whoever closed it.</summary>
    public override bool IsReady() => popup is not { IsRunning: true };

    public override void Force(bool isPlaying) => ForgetPopup();

    public override void Init()
    {
        ForgetPopup();
        nicknames = null;
    }

    /// <summary>Hides or shows the text box or the buttons. What has changed at the end of a step is what counts, and the buttons' own word most.</summary>
    private static void Hide(SceneState state, bool? text = null, bool? ui = null)
    {
        PermanentState now = state.GetPermanent<PermanentState>();
        (bool Text, bool UI, bool HasUILastWord) before = state.GetImmediate<ImmediateState>().hiddenBefore ??= now.Hidden;
        now.textHidden = text ?? now.textHidden;
        now.uiHidden = ui ?? now.uiHidden;
        now.hasUILastWord = now.uiHidden != before.UI || (now.textHidden == before.Text && before.HasUILastWord);
    }

    /// <summary>A flash ends in the light, also when a fade begins with it.</summary>
    private static void NoteDarkness(SceneState state)
    {
        PermanentState now = state.GetPermanent<PermanentState>();
        ImmediateState step = state.GetImmediate<ImmediateState>();
        step.wasDark ??= now.isDark;
        now.isDark = step is { fade: FadeScreenUI.FadeType.OUT, flash: false };
    }

    /// <summary>A story may begin with a popup. First the player sees where it plays, and reads the chapter's name.</summary>
    private static IEnumerator ShowPopup(ImmediateState.Popup message)
    {
        while (GameManager.Instance.IsOpeningChapter)
            yield return null;

        yield return GlobalSceneManager.TellPlayer(
            GameManager.ReplaceTextTags(message.content ?? ""), GameManager.ReplaceTextTags(message.title ?? ""));
    }

    private static Vector3 ReadColor(OrderedDictionary<string, string> items)
    {
        return new Vector3(Part("r"), Part("g"), Part("b"));

        float Part(string name) => items.TryGetValue(name, out string? value) ? ParseFloat(value, 0) : 1;
    }

    /// <summary>Only all three arguments together count.</summary>
    private static ImmediateState.Quake ReadQuake(IReadOnlyList<string> args)
    {
        var quake = new ImmediateState.Quake();
        if (args.Count < 3)
            return quake;

        quake.time = ParseSeconds(args[0], quake.time);
        quake.amount = ParseFloat(args[2], quake.amount);
        if (args[1].Contains('v'))
            quake.orientation = CameraManager.Orientation.PORTRAIT;

        return quake;
    }

    private void ForgetPopup()
    {
        popup?.Stop();
        popup = null;
    }

    private void ShowLine(GameUIManager ui, PermanentState line, string text)
    {
        string speaker = line.speaker ?? "";
        string characterId = line.characterId ?? "";
        string name = GetSpeakerName(speaker);
        ui.AddTextDialog(name, UserDataManager.Instance.GetNamePlateColor(characterId, speaker), characterId, line.position ?? "");
        ui.ChangeSpeakerText(name);
        ui.ChangeText(GameManager.ReplaceTextTags(text), true);
    }

    private string? FindNickname(string speaker) => (nicknames ??= LoadNicknames()).GetValueOrDefault(speaker);

    /// <summary>Reads the story's list of speakers. Behind a mistake in it they go by the names of the script.</summary>
    internal static Dictionary<string, string> LoadNicknames()
    {
        const string ListName = "canvas";
        Dictionary<string, string> names = new(StringComparer.Ordinal);
        if (ResourceProvider.LoadText(ListName) is not { Length: > 0 } text)
            return names;

        try
        {
            StoryTexts? translation = ResourceProvider.LoadTranslation();
            using XmlReader reader = XmlFileSerializer.CreateReader(new StringReader(text));
            reader.MoveToContent();
            bool isList = reader.Name == ListName;
            while (isList && reader.Read())
            {
                if (reader is { NodeType: XmlNodeType.Element, Depth: 1, Name: "character" }
                    && reader["name"] is { Length: > 0 } name
                    && reader["nickname"] is { Length: > 0 } nickname)
                {
                    names[name] = translation?.Find(nickname) ?? nickname;
                }
            }
        }
        catch (XmlException error)
        {
            Log.Mistake($"{ListName}:{error.LineNumber}: {XmlMistake.Describe(error, text)}");
        }

        return names;
    }
}
