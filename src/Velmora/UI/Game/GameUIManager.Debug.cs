using System.Globalization;
using Velmora.Scenario.Commands;
using Velmora.UI.Dialogs;

namespace Velmora.UI.Game;

// For developers and authors: the story goes on where they say.
public partial class GameUIManager
{
    private static IReadOnlyList<ScenarioCommand> Commands => GameManager.Instance.ActiveThread.Alive()?.Commands ?? [];

    /// <summary>Asks for a command's number.</summary>
    public void OpenInputJumpCommand() => OpenInputJump("Please input command id", "COMMAND ID", id => id >= 0 && id < Commands.Count ? id : null);

    /// <summary>Asks for a line of the script, as messages about it name them. The next command that begins there or below is the place.</summary>
    public void OpenInputJumpLine() => OpenInputJump(
        $"Line of {GameManager.Instance.GetChapterManifest()?.Path}", "LINE", line => Commands.FirstOrDefault(command => command.Line >= line)?.Id);

    private static void OpenInputJump(string message, string placeholder, Func<int, int?> find)
    {
        ModalInput.Show(new UIParameters
        {
            [ModalInput.PARAM_MESSAGE_TEXT] = message,
            [ModalInput.PARAM_PLACEHOLDER] = placeholder,
            [ModalInput.PARAM_DEFAULT_VALUE] = "1",
            [ModalInput.PARAM_VALIDATE] = (Func<string, bool>)(text => Read(text) is not null),
            [ModalInput.PARAM_CALLBACK_OK] = (Action<string>)(text =>
            {
                if (Read(text) is { } command)
                    GameManager.Instance.JumpTo(command);
            }),
        });

        int? Read(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? find(number) : null;
    }
}
