/*
 * Turns the words of the command line into one record of settings. Read starts from the defaults
 * that the properties hold and takes the words from left to right, each option replacing the
 * record by a changed copy. An unknown name, a missing value or a bad port ends it with a
 * FormatException, so no half-read options come back.
 */
using System.Globalization;
using Velmora.Engine.Content;

namespace Velmora.LocalServer;

/// <summary>What the command line asks for.</summary>
internal sealed record ServerOptions
{
    public const string Usage = """
        Velmora.LocalServer keeps accounts, places and purchases of the players on this machine.

          --data FILE             the SQLite file; its address, its log and its lock lie beside it
          --port NUMBER           8000, or another one where that is refused; 0 for any
          --stories FOLDER        stories/, with the packages in bin/ and the data files beside it
          --content FOLDER        content/, with the texts in Languages/
          --client-secret TEXT    what games must know to sign in; without it they need none
          --developer             lets games use their debug tools
          --for-game              writes its log to the file alone, and ends soon after the last game has gone
        """;

    public string Data { get; init; } = ServerFolder.DefaultData;

    public int Port { get; init; } = 8000;

    /// <summary>
    /// Found from the default content folder, as its sibling: --content alone does not move it.
    /// </summary>
    public string Stories { get; init; } = Path.GetFullPath(Path.Combine(ContentRoot.Find(), "..", "stories"));

    public string Content { get; init; } = ContentRoot.Find();

    public string? ClientSecret { get; init; }

    public bool IsDeveloper { get; init; }

    public bool IsForGame { get; init; }

    /// <exception cref="FormatException">There is no such option, or it lacks its value.</exception>
    public static ServerOptions Read(IEnumerable<string> args)
    {
        var options = new ServerOptions();
        var words = new Queue<string>(args);
        while (words.TryDequeue(out string? name))
        {
            // Names must match exactly, case included. Of an option given twice the last one
            // counts. Paths are made full here, against the current folder.
            options = name switch
            {
                "--data" => options with { Data = Path.GetFullPath(Value()) },
                "--port" => options with { Port = ReadPort(Value()) },
                "--stories" => options with { Stories = Path.GetFullPath(Value()) },
                "--content" => options with { Content = Path.GetFullPath(Value()) },
                "--client-secret" => options with { ClientSecret = Value() },
                "--developer" => options with { IsDeveloper = true },
                "--for-game" => options with { IsForGame = true },
                _ => throw new FormatException($"There is no option {name}."),
            };

            // Takes the value out of the queue, so that the loop meets a name next. Whatever
            // follows is the value, even a word with dashes.
            string Value() => words.TryDequeue(out string? value) ? value : throw new FormatException($"The option {name} needs a value.");
        }

        return options;
    }

    /// <summary>
    /// NumberStyles.None lets only digits through, and ushort ends at 65535: "0" passes, while
    /// "-1", " 80" and "65536" throw.
    /// </summary>
    private static int ReadPort(string text) =>
        ushort.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out ushort port)
            ? port
            : throw new FormatException($"\"{text}\" is no port.");
}
