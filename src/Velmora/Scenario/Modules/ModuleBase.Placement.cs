using System.Numerics;
using Velmora.Data.Resources;
using Velmora.Engine.Tweens;
using Velmora.Stage;

namespace Velmora.Scenario.Modules;

public abstract partial class ModuleBase<T>
{
    /// <summary>Whoever follows curves to their end stays there. What a figure does by itself is in no file.</summary>
    protected static bool LeadsOn(string? anim) => ResourceProvider.Has(anim) && CanvasManager.GetAnimation(anim!) is { Looped: false };

    /// <summary>A place on the stage: one that the layout names, or else a position in canvas units and a scale.</summary>
    public sealed class Placement
    {
        public float x;
        public float y;
        public float scale = 1;

        /// <summary>What the layout calls the place; never empty.</summary>
        public string? posID { get; set => field = string.IsNullOrEmpty(value) ? null : value; }

        /// <summary>
        /// A place that the layout names as the stage's camera sees it: how far it lies from the middle of the canvas, and how
        /// large. Layers that follow the camera less need more of it. Where nobody is any more, it sees the whole stage.
        /// </summary>
        public static Placement FromLocation(string location)
        {
            if (!StagePlaces.IsThere(location))
                return new Placement();

            CanvasManager.ObjectPosScale place = CanvasManager.GetObjectPosScale(location);
            float factor = place.Influence > 0.0001f ? 1 / place.Influence : 1;
            float scale = (factor * (place.Scale - 1)) + 1;
            if (scale < 0.0001f)
                scale = 1;

            Vector2 middle = new Vector2(CanvasManager.Width, CanvasManager.Height) / 2;
            Vector2 offset = ((place.Pos * place.Scale) - middle) * factor / scale;
            return new Placement { x = offset.X, y = offset.Y, scale = scale };
        }

        /// <summary>The place on the way from one to another, by the part of the time that has passed. Sizes grow by factors.</summary>
        public static Placement Lerp(Placement from, Placement to, float part, string? easing)
        {
            const float SmallestScale = 0.001f;
            if (part <= 0)
                return from;

            if (part >= 1)
                return to;

            from = from.posID is null ? from : FromLocation(from.posID);
            to = to.posID is null ? to : FromLocation(to.posID);
            part = FindEase(easing).At(part);
            float growth = Math.Max(to.scale, SmallestScale) / Math.Max(from.scale, SmallestScale);
            return new Placement
            {
                x = from.x + (part * (to.x - from.x)),
                y = from.y + (part * (to.y - from.y)),
                scale = Math.Max(from.scale, SmallestScale) * MathF.Pow(growth, part),
            };
        }

        /// <summary>Takes over a command's argument; false when it says nothing about the place.</summary>
        public bool SetArg(string key, string? value)
        {
            switch (key)
            {
                case "x":
                    x = ParseFloat(value, 0);
                    return true;
                case "y":
                    y = ParseFloat(value, 0);
                    return true;
                case "scale":
                    scale = ParseFloat(value, 1);
                    return true;
                case "posID":
                    posID = value;
                    return true;
                default:
                    return false;
            }
        }

        /// <summary>Becomes the same as one of any module.</summary>
        public void Take<TModule>(ModuleBase<TModule>.Placement other)
            where TModule : ModuleBase<TModule> => (posID, x, y, scale) = (other.posID, other.x, other.y, other.scale);

        public Vector2 GetPos() => posID is null ? new Vector2(x, y) : Vector2.Zero;

        public Placement Clone() => posID is null ? new Placement { x = x, y = y, scale = scale } : new Placement { posID = posID };

        /// <summary>Brings an object of the stage there, at once or in some seconds.</summary>
        public void ApplyTo(string name, float time = 0, Action? onDone = null)
        {
            if (posID is null)
                CanvasManager.SetPos(name, x, y, scale, time, onDone);
            else
                CanvasManager.SetPos(name, posID, time, onDone);
        }

        public bool Matches(Placement other, float tolerance = 0.001f) => posID is null && other.posID is null
            ? Math.Abs(x - other.x) < tolerance && Math.Abs(y - other.y) < tolerance && Math.Abs(scale - other.scale) < tolerance
            : posID == other.posID;

        /// <summary>Scripts have to write the names exactly; any other one is even.</summary>
        private static Ease FindEase(string? name) => name switch
        {
            "inquad" => Ease.InQuad,
            "outquad" => Ease.OutQuad,
            "inoutquad" => Ease.InOutQuad,
            "incube" => Ease.InCubic,
            "outcube" => Ease.OutCubic,
            "inoutcube" => Ease.InOutCubic,
            "inexpo" => Ease.InExpo,
            "outexpo" => Ease.OutExpo,
            "inoutexpo" => Ease.InOutExpo,
            "inback" => Ease.InBack,
            "outback" => Ease.OutBack,
            "inoutback" => Ease.InOutBack,
            _ => Ease.Linear,
        };
    }
}
