using System.Numerics;
using Velmora.Data.Resources;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Stage;

namespace Velmora.UI.Game;

/// <summary>Finds the pictures that a script names for a page: those of the game, and those of the story.</summary>
public static class StoryPicture
{
    /// <summary>None when nothing is named, or what is named cannot be shown; the log then says so.</summary>
    public static Sprite? Load(string name)
    {
        if (name.Length == 0)
            return null;

        try
        {
            if (Engine.Resources.Load<Sprite>(name) is { } own)
                return own;
        }
        catch (InvalidDataException exception)
        {
            Log.Error($"The story names something that is no picture. {exception.Message}");
            return null;
        }

        return CanvasManager.Textures.Load(name) is { } texture ? new Sprite(texture) { PixelsPerUnit = 1 } : null;
    }

    /// <summary>Whether there is something of this name that can be shown.</summary>
    public static bool Has(string name) => ResourceProvider.Has(name) || IsOfGame(name);

    /// <summary>Whether the game itself has a picture of this name.</summary>
    public static bool IsOfGame(string name)
    {
        try
        {
            return Engine.Resources.Exists(typeof(Sprite), name);
        }
        catch (InvalidDataException)
        {
            return false;
        }
    }

    /// <summary>Makes a picture as large as some room allows, in its own shape.</summary>
    public static void Fit(Image image, Vector2 room)
    {
        Vector2 scale = room / image.NativeSize;
        image.Layout.Size = image.NativeSize * Math.Min(scale.X, scale.Y);
    }
}
