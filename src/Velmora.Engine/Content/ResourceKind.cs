/*
 * Ties each type of resource to a folder, file endings and a reader. ContentFiles.Find uses the
 * folder and endings to locate a file, and Read makes the object from it. Types outside the table
 * are read as JSON records. The readers for sounds and records turn a decoder's complaint into an
 * InvalidDataException that names the content file.
 */
using System.Text.Json;
using Velmora.Engine.Animation;
using Velmora.Engine.Drawing;
using Velmora.Engine.Sound;
using Velmora.Engine.Sound.Decoding;
using Velmora.Engine.Templates;

namespace Velmora.Engine.Content;

/// <summary>
/// How resources of one type are stored: the folder where their paths may start, the endings of their files, and how
/// a file is read.
/// </summary>
internal sealed record ResourceKind(string Name, string Folder, string[] Endings, Func<Type, string, object> Read)
{
    private static readonly JsonSerializerOptions Json = new()
    {
        AllowTrailingCommas = true,
        IncludeFields = true,
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
    };

    /// <summary>
    /// The order of endings matters, since the search takes the first file that exists: with both
    /// a.txt and a.json in one place, the text "a" is a.txt.
    /// </summary>
    private static readonly Dictionary<Type, ResourceKind> Kinds = new()
    {
        [typeof(string)] = new("text", "", [".txt", ".xml", ".json", ".csv"], (_, file) => File.ReadAllText(file)),
        [typeof(AudioClip)] = new("sound", "Sounds", SoundHead.Endings, (_, file) => ReadSound(file)),
        [typeof(Template)] = new("template", "Prefabs", [".xml"], (_, file) => Template.Open(file)),
        [typeof(Texture)] = new("picture", Pictures.Folder, PictureHead.Endings, (_, file) => Pictures.ReadTexture(file)),
        [typeof(Sprite)] = new("picture", Pictures.Folder, PictureHead.Endings, (_, file) => Pictures.ReadSprite(file)),
        [typeof(AnimatorStates)] = new("animation", "Animations", [".xml"], (_, file) => AnimationReader.Open(file)),
    };

    /// <summary>
    /// Of looks up the exact type, so one derived from a type in the table lands here too. One
    /// reader serves many types, which is why Read is handed the type.
    /// </summary>
    private static readonly ResourceKind Record = new("record", "", [".json"], ReadRecord);

    /// <summary>The kind of a type; what has no files of its own is a record written as JSON.</summary>
    public static ResourceKind Of(Type type) => Kinds.GetValueOrDefault(type, Record);

    private static AudioClip ReadSound(string file)
    {
        byte[] data = File.ReadAllBytes(file);
        try
        {
            return AudioClip.FromBytes(data, Path.GetFileNameWithoutExtension(file));
        }
        catch (ArgumentException exception)
        {
            throw new InvalidDataException($"{ContentFiles.NameForMessages(file)}: {exception.Message}", exception);
        }
    }

    private static object ReadRecord(Type type, string file)
    {
        try
        {
            // Null comes from a file that holds just the JSON word null. A file with nothing in it
            // throws a JsonException instead and is reported below.
            return JsonSerializer.Deserialize(File.ReadAllText(file), type, Json)
                ?? throw new InvalidDataException($"{ContentFiles.NameForMessages(file)} is empty.");
        }
        catch (JsonException exception)
        {
            string place = $"{ContentFiles.NameForMessages(file)}:{exception.LineNumber + 1}";
            throw new InvalidDataException($"{place}: this is no {type.Name}: {exception.Message}", exception);
        }
    }
}
