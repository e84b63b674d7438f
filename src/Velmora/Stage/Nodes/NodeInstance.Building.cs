using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Text;
using Velmora.Stage.Animations;
using Velmora.Stage.Layout;
using Velmora.Wire;

namespace Velmora.Stage.Nodes;

// What a node makes of itself when it comes on stage, and when its variable changes.
internal partial class NodeInstance
{
    private bool isLoaded;

    /// <summary>What the object's variable of the node's name said when the node was last built.</summary>
    private string? variable;

    /// <summary>
    /// True for nodes that are built each time: breathing must reach new pictures, and figures are dressed anew in the order of
    /// the layout, so that their looks never depend on the order in which variables were set.
    /// </summary>
    private bool FollowsOthers => Node is CanvasData.Breath or CanvasData.Armature or CanvasData.ArmatureTags;

    /// <summary>Builds what is new and what a changed variable concerns. All else stays as it is, wherever it has moved.</summary>
    public void Load(StageObject owner, string? layer)
    {
        layer = Node.layer ?? layer ?? CanvasManager.FindLayer(Node.type)?.Name ?? CanvasManager.Layers.LastOrDefault()?.Name;
        string? value = owner.GetVar(Node.name);
        if (isLoaded && value == variable && !FollowsOthers)
        {
            LoadChildren(owner, layer);
            return;
        }

        if (!isLoaded)
            TakePlace();

        isLoaded = true;
        variable = value;
        Build(owner, layer);
    }

    private void LoadChildren(StageObject owner, string? layer)
    {
        foreach (NodeInstance child in Children)
            child.Load(owner, layer);
    }

    private void TakePlace()
    {
        Location.Name = Node.Kind;
        Location.Position = Node.GetPos();
        Location.Scale = Node.scale;
        Location.IsActive = isShown ?? Node.visible;
    }

    private void Build(StageObject owner, string? layer)
    {
        switch (Node)
        {
            case CanvasData.Sequence { times: null }:
                return;

            case CanvasData.Variants variants:
                ClearChildren();
                AddChildren(Node.Children.Where(child => child.name == (variable ?? variants.@default)));
                break;

            case CanvasData.Image image:
                piece ??= MakePicture(image, layer);
                break;

            case CanvasData.Text text:
                ShowText(text, variable ?? text.text ?? "", layer);
                break;

            case CanvasData.Armature armature:
                piece ??= MakeFigure(armature, layer);
                Figure?.Undress();
                Figure?.Dress(armature.slotTags);
                break;

            case CanvasData.ArmatureTags tags:
                owner.ForEach(part =>
                {
                    if (string.IsNullOrEmpty(tags.target) || part.Node.name == tags.target)
                        part.Figure?.Dress(tags.tags);
                });
                break;
        }

        if (Children.Count == 0 && Node is not CanvasData.Variants)
            AddChildren(Node.Children);

        LoadChildren(owner, layer);
        StartEffect();
    }

    private void AddChildren(IEnumerable<CanvasData.Node> nodes) =>
        Children.AddRange(nodes.Select(child => new NodeInstance(child, Location)));

    private void StartEffect()
    {
        switch (Node)
        {
            case CanvasData.Sequence sequence when Children.Count > 0 && FrameSequence.ReadDurations(sequence.times!) is { Length: > 1 } durations:
                Begin(new FrameSequence(this, durations, sequence.loop));
                break;

            case CanvasData.CameraAlpha fade when fade.scaleTo > fade.scaleFrom:
                Begin(new CameraFade(this, fade));
                break;

            case CanvasData.Breath breath:
                Begin(new BreathEffect(this, breath));
                break;

            case CanvasData.Scroll scroll:
                foreach (NodeInstance child in Children.Where(child => child.piece is SpriteRenderer))
                    child.Begin(new ScrollEffect(child.UseMaterial(CanvasManager.Instance.ScrollMaterial), scroll));
                break;

            case CanvasData.Animation animation:
                foreach (NodeInstance child in Children)
                {
                    child.TakePlace();
                    child.PlayCurves(animation.path);
                }

                break;
        }
    }

    /// <summary>A picture spans the size that the layout gives it, however many pixels it has.</summary>
    private SpriteRenderer? MakePicture(CanvasData.Image image, string? layer)
    {
        Texture? texture = string.IsNullOrEmpty(image.path) ? Texture.White : CanvasManager.Textures.Load(image.path, image.Source);
        if (texture is null || Location.GetOrCreateObject(layer) is not { } place)
            return null;

        SpriteRenderer picture = place.AddChildWithComponent<SpriteRenderer>(image.id, scale: new Vector3(image.GetSize() / texture.Size, 1));
        picture.Sprite = new Sprite(texture) { Pivot = image.GetPivot(), PixelsPerUnit = 1 };
        return picture;
    }

    /// <summary>Writes the text so that its lower left corner stands on the node's place, whatever its number of lines.</summary>
    private void ShowText(CanvasData.Text text, string shown, string? layer)
    {
        if (text.size < 1 || (piece is null && shown.Length == 0) || Location.GetOrCreateObject(layer) is not { } place)
            return;

        var writing = piece as WorldText ?? place.AddChildWithComponent<WorldText>(text.id, scale: new Vector3(WorldText.PixelsPerUnit));
        writing.Text = StoryTexts.BreakLines(shown);
        writing.Size = text.size;
        writing.Transform.LocalPosition = new Vector3(0, writing.Bounds.Height * WorldText.PixelsPerUnit, 0);
        piece = writing;
    }
}
