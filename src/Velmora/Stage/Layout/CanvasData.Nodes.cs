using System.Numerics;
using System.Text.Json.Nodes;
using Velmora.Core.Util.Files;
using Velmora.Data.Resources;
using Velmora.Engine.Drawing;

namespace Velmora.Stage.Layout;

// The kinds of nodes. Their public fields are the attributes of the file format, letter by letter.
public sealed partial class CanvasData
{
    private static readonly Dictionary<string, Func<Node>> Kinds = new(StringComparer.Ordinal)
    {
        ["image"] = () => new Image(),
        ["text"] = () => new Text(),
        ["variants"] = () => new Variants(),
        ["parts"] = () => new Variants(),
        ["sequence"] = () => new Sequence(),
        ["breath"] = () => new Breath(),
        ["scroll"] = () => new Scroll(),
        ["animation"] = () => new Animation(),
        ["cameraalpha"] = () => new CameraAlpha(),
        ["anchor"] = () => new Anchor(),
        ["dragonbones"] = () => new Armature(),
        ["dragonbonestags"] = () => new ArmatureTags(),
    };

    /// <summary>Makes a node of the type that a kind stands for; any other kind makes a plain one, which only groups.</summary>
    public static Node CreateNode(string kind) => Kinds.TryGetValue(kind, out Func<Node>? make) ? make() : new Node();

    private static IEnumerable<string> Listed(string? path) => string.IsNullOrEmpty(path) ? [] : [path];

    /// <summary>A picture, or a plain area when it has no path.</summary>
    public sealed class Image() : Node("image")
    {
        public string? path;

        /// <summary>The point that is placed, as part of the size.</summary>
        public float px = 0.5f, py = 0.5f;

        /// <summary>The size in canvas units, whatever the picture's own.</summary>
        public float w, h;

        public float r = 1, g = 1, b = 1, a = 1;

        public Color GetColor() => new(r, g, b, a);

        public Vector2 GetPivot() => new(px, py);

        public Vector2 GetSize() => new(w, h);

        public void SetSize(Vector2 size) => (w, h) = (size.X, size.Y);

        public override IEnumerable<string> GetAssetsList() => Listed(path).Concat(base.GetAssetsList());
    }

    /// <summary>A text that stands on the node's place. The variable of the node's name replaces it.</summary>
    public sealed class Text() : Node("text")
    {
        public string? text;

        /// <summary>The height of the letters in canvas units; below 1 nothing is shown.</summary>
        public int size = 24;

        public float r = 1, g = 1, b = 1, a = 1;

        public Color GetColor() => new(r, g, b, a);
    }

    /// <summary>Shows those of its children that have the name which the variable of the node's name says.</summary>
    public sealed class Variants() : Node("variants")
    {
        /// <summary>The name that counts until the variable is set.</summary>
        public string? @default;
    }

    /// <summary>Shows its children in turn.</summary>
    public sealed class Sequence() : Node("sequence")
    {
        public bool loop;

        /// <summary>For how many seconds each child shows, with semicolons between.</summary>
        public string? times;
    }

    /// <summary>Lets the pictures below it breathe: a height map says how far each of four waves moves a point.</summary>
    public sealed class Breath() : Node("breath")
    {
        public string? heightmap;

        public float weightRX, weightRY, speedR = 1;
        public float weightGX, weightGY, speedG = 1;
        public float weightBX, weightBY, speedB = 1;
        public float weightAX, weightAY, speedA = 1;

        public override IEnumerable<string> GetAssetsList() => Listed(heightmap).Concat(base.GetAssetsList());
    }

    /// <summary>Lets the pictures that are its children drift on without an end.</summary>
    public sealed class Scroll() : Node("scroll")
    {
        /// <summary>Widths and heights of the picture a second.</summary>
        public float speedx, speedy;

        public float perspx, perspy;

        public float scalex = 1, scaley = 1;
    }

    /// <summary>Moves its children along the curves of a resource.</summary>
    public sealed class Animation() : Node("animation")
    {
        public string? path;

        public override IEnumerable<string> GetAssetsList() => Listed(path).Concat(base.GetAssetsList());
    }

    /// <summary>Shows and hides what is below it as the stage's camera moves in and out.</summary>
    public sealed class CameraAlpha() : Node("cameraalpha")
    {
        public float scaleFrom, scaleAlphaFrom, scaleTo, scaleAlphaTo;
    }

    /// <summary>A figure of joints and pictures that can move.</summary>
    public sealed class Armature() : Node("dragonbones")
    {
        public const string SkeletonEnding = "_ske.json";

        /// <summary>The skeleton's resource; its atlas lies beside it.</summary>
        public string? path;

        /// <summary>Which of the resource's armatures it is.</summary>
        public string? armature;

        /// <summary>What it does at first.</summary>
        public string? animation;

        /// <summary>What it wears at first.</summary>
        public string? slotTags;

        /// <summary>The path of the atlas; none when the skeleton's path has another ending.</summary>
        public string? GetAtlasPath() => path?.LastIndexOf(SkeletonEnding, StringComparison.Ordinal) is int end and > 0
            ? $"{path[..end]}_tex.json"
            : null;

        public override IEnumerable<string> GetAssetsList()
        {
            foreach (string listed in Listed(path))
                yield return listed;

            if (GetAtlasPath() is not { } atlas)
                yield break;

            yield return atlas;

            if (JsonHelper.FromJson(ResourceProvider.LoadText(atlas))?["imagePath"] is JsonValue image)
                yield return Path.Join(Path.GetDirectoryName(atlas), image.ToString()).Replace('\\', '/');
        }
    }

    /// <summary>Dresses the armatures of the object that were built before it.</summary>
    public sealed class ArmatureTags() : Node("dragonbonestags")
    {
        /// <summary>The name of those that are meant; all when empty.</summary>
        public string? target;

        public string? tags;
    }
}
