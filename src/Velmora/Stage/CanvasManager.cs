using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Velmora.Core.Constants;
using Velmora.Core.Util.Display;
using Velmora.Data.Resources;
using Velmora.Data.User;
using Velmora.Debug.Preview;
using Velmora.Engine.Drawing;
using Velmora.Stage.Animations;
using Velmora.Stage.Layers;
using Velmora.Stage.Layout;

namespace Velmora.Stage;

/// <summary>
/// The stage on which the story is shown. There is one, so all operations are static. A chapter's layout says what can stand
/// on it; the script puts things there by name.
/// </summary>
public sealed partial class CanvasManager : SingletonComponent<CanvasManager>
{
    private const int AnimationCacheSize = 16;

    private Vector2 lastScreenSize;

    /// <summary>Parts of a millisecond that the stage's clock, which counts whole ones, has not got yet.</summary>
    private float remainder;

    static CanvasManager()
    {
        ForgetResources();
        GameLoop.Resetting += Reset;
    }

    /// <summary>What pictures are drawn with unless something else is said.</summary>
    public Material SpriteDefaultMaterial { get; set; } = Material.Sprite;

    public Material GrayScaleMaterial { get; set; } = new("Greyscale");

    public Material SepiaMaterial { get; set; } = new("Sepia");

    /// <summary>Copied for each picture that scrolls.</summary>
    public Material ScrollMaterial { get; set; } = new("Scroll");

    /// <summary>Copied for each picture that breathes.</summary>
    public Material DisplaceMaterial { get; set; } = new("Displace");

    /// <summary>The layout that was loaded last.</summary>
    public static CanvasData? Document { get; private set; }

    /// <summary>The width of the canvas in canvas units; 0 while the stage is empty.</summary>
    public static int Width { get; private set; }

    public static int Height { get; private set; }

    /// <summary>Texts that stand for something else in the story's lines.</summary>
    public static OrderedDictionary<string, string> SwapTextTags { get; } = new(StringComparer.Ordinal);

    internal static List<RuntimeLayer> Layers { get; } = [];

    internal static TextureCache Textures { get; private set; }

    internal static Random StageRandom { get; set; } = new();

    private static CurveAnimationCache Animations { get; set; }

    /// <summary>
    /// Clears the stage and reads the layout that a chapter names. False when it cannot be read; a value of the wrong kind in
    /// it throws a <see cref="FormatException"/> that tells file and line.
    /// </summary>
    public static bool Load(string path)
    {
        Clear();
        var document = new CanvasData();
        return document.Load(path) && Load(document);
    }

    /// <summary>Clears the stage and makes it ready for what a layout describes; false when that has no size.</summary>
    public static bool Load(CanvasData document)
    {
        Clear();
        if (document.Width < 1 || document.Height < 1)
        {
            Log.Error("A stage layout begins with its size, as in <canvas w=\"828\" h=\"1472\">.");
            return false;
        }

        Document = document;
        Width = document.Width;
        Height = document.Height;
        CameraRoot.Name = "camera";

        // What the cameras draw later comes later, whatever the document's order.
        foreach (CameraManager.CameraType type in Enum.GetValues<CameraManager.CameraType>())
        {
            foreach (CanvasData.Layer layer in document.Layers.Where(layer => layer.Camera == type.ToString().ToLowerInvariant()))
                AddLayer(layer);
        }

        if (EditorInteractManager.IsInEditorMode)
            AddLayer(new CanvasData.Layer("Editor", "editor"));

        LimitTextures(document);
        TellMissingLayers(document);
        return true;
    }

    /// <summary>Empties the stage.</summary>
    public static void Clear()
    {
        ClearObjects();
        Width = Height = 0;
        Layers.Clear();
        CameraRoot.Clear();
        SwapTextTags.Clear();
        FindInstance()?.SceneObject.DestroyChildren();
        ForgetResources();
    }

    /// <summary>Fills the tags that tell of the last dial lock.</summary>
    public static void SetTextTag(UserSaveData? save)
    {
        if (save is null)
            return;

        string character = save.CryptographInputCharacter;
        SwapTextTags[ScenarioFlagConstants.CryptographInputCharacterTag] = character.Length == 0 ? "" : $"[name:{character}]";
        SwapTextTags[ScenarioFlagConstants.CryptographInputDataTag] = save.CryptographInputData;
    }

    /// <summary>A curve animation of the story; none when it is missing or damaged.</summary>
    public static CurveAnimation? GetAnimation(string name) => Animations.Load(name);

    internal static RuntimeLayer? FindLayer(string? name) => Layers.Find(layer => layer.Name == name);

    protected override void OnWake() => ClaimInstance();

    protected override void OnFrame()
    {
        var screenSize = new Vector2(AspectModeTable.ScreenWidth, AspectModeTable.ScreenHeight);
        if (screenSize != lastScreenSize)
            FitToScreen();

        lastScreenSize = screenSize;
        ApplyDeletion();
        ApplyLoad();

        remainder += Clock.DeltaTime * 1000;
        int milliseconds = (int)remainder;
        remainder -= milliseconds;

        // Whoever waited for an end may put more on the stage.
        for (int i = 0; i < Objects.Count; i++)
            Objects[i].Update(milliseconds);

        PrepareNext();
    }

    /// <summary>The places of the layout, too, can lie elsewhere on a screen of another shape.</summary>
    private static void FitToScreen()
    {
        Layers.ForEach(layer => layer.FitToCamera());
        Objects.ForEach(found => found.FollowPlace());
    }

    private static void AddLayer(CanvasData.Layer layer)
    {
        if (FindLayer(layer.Name) is not null)
            return;

        Layers.Add(new RuntimeLayer(layer.Name, layer.Camera, Instance.SceneObject));
        CameraRoot.SetInfluence(layer.Name, layer.Influence);
    }

    /// <summary>Tells the author of what will never show.</summary>
    private static void TellMissingLayers(CanvasData document)
    {
        foreach (CanvasData.Layer layer in document.Layers.Where(layer => FindLayer(layer.Name) is null))
            Log.Mistake($"{layer.Source}The stage has no camera \"{layer.Camera}\" for the layer \"{layer.Name}\".");

        document.Nodes.ForEach(top => top.ForEach(node =>
        {
            if (node.layer is not null && FindLayer(node.layer) is null)
                Log.Warning($"{node.Source}: the stage has no layer \"{node.layer}\" for \"{node.id}\".");
        }));
    }

    /// <summary>Keeps as many pictures as the layout asks for, by their number or by their memory.</summary>
    private static void LimitTextures(CanvasData document)
    {
        string size = document.Attribute("tex_cache_memory") ?? "";
        long? memory = ReadMemory(size);
        if (memory is null && size.Length > 0)
            Log.Mistake($"The stage's tex_cache_memory cannot be \"{size}\", only a size such as 256mb.");

        Textures.SetMaxMemory(memory ?? 0);
        Textures.SetMaxCount(memory is null ? document.AttributeInt("tex_cache_count") : -1);
    }

    /// <summary>Reads a size such as "64mb"; none when the text is no size.</summary>
    private static long? ReadMemory(string? text)
    {
        if (text?.ToLowerInvariant() is not [.. var digits, var unit, 'b'] || !int.TryParse(digits, out int number))
            return null;

        return unit switch
        {
            'g' => (long)number << 30,
            'm' => (long)number << 20,
            'k' => (long)number << 10,
            _ => number,
        };
    }

    /// <summary>Another story may have other files under the same names, so the caches do not outlive the stage.</summary>
    [MemberNotNull(nameof(Textures), nameof(Animations))]
    private static void ForgetResources()
    {
        prepared = [];
        unprepared = [];
        Textures = new TextureCache();
        Animations = new CurveAnimationCache();
        Animations.SetMaxCount(AnimationCacheSize);
    }

    private static void Reset()
    {
        Objects.Clear();
        Layers.Clear();
        CameraRoot = new CameraLocation();
        Width = Height = 0;
        SwapTextTags.Clear();
        Document = null;
        ForgetResources();
        SwapLocationObjectIdList = [];
        StageRandom = new Random();
    }
}
