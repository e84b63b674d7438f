using System.Numerics;
using Velmora.Stage.Animations;

namespace Velmora.Stage.Nodes;

// How a node moves, and who waits for it.
internal partial class NodeInstance
{
    /// <summary>How far ahead a movement jumps that is to end.</summary>
    private const int FinishingJump = 9000;

    /// <summary>Further ahead than any movement lasts.</summary>
    private const int TheEnd = int.MaxValue / 2;

    /// <summary>What the node does by its own nature, such as breathing.</summary>
    private StageAnimation? ownMotion;

    /// <summary>What moves the node at the moment.</summary>
    private StageAnimation? movement;

    /// <summary>Runs once when the movement ends in whatever way: by itself, for another one, or with the object.</summary>
    private Action? onMoved;

    /// <summary>Goes on by some milliseconds.</summary>
    public void Update(int milliseconds)
    {
        if (ownMotion?.Step(milliseconds) == false)
            ownMotion = null;

        StepMovement(milliseconds);

        // Whoever waits for an end may take parts away.
        for (int i = 0; i < Children.Count; i++)
            Children[i].Update(milliseconds);

        AnimateFigure(milliseconds);
    }

    public Vector2 GetPos() => isLoaded ? Location.Position : Node.GetPos();

    public float GetScale() => isLoaded ? Location.Scale : Node.scale;

    /// <summary>Puts the node somewhere at once. Curves go on from there.</summary>
    public void SetPos(Vector2 position, float scale)
    {
        if (movement is CurveMovement curves)
        {
            curves.StartFrom(position, scale);
            return;
        }

        Location.Position = position;
        Location.Scale = scale;
        Move(null);
    }

    /// <summary>Moves and enlarges the node, or else what its movement makes of it.</summary>
    protected void Shift(Vector2 way, float growth)
    {
        if (movement is not null)
        {
            movement.Shift(way, growth);
            return;
        }

        Location.Position += way;
        Location.Scale *= growth;
    }

    /// <summary>Brings the node somewhere in some seconds.</summary>
    public void SetPos(Vector2 position, float scale, float time, Action? onFinish)
    {
        const float ShortestTime = 0.001f;
        if (time >= ShortestTime)
        {
            Move(() => new TimedMove(Location, position, scale, (int)(time * 1000)), onFinish);
            return;
        }

        SetPos(position, scale);
        onFinish?.Invoke();
    }

    /// <summary>Leads the node along the curves of a resource. No name ends the movement; a missing resource changes nothing.</summary>
    public void PlayCurves(string? name, Action? onFinish = null)
    {
        if (string.IsNullOrEmpty(name))
        {
            Move(null);
        }
        else if (CanvasManager.GetAnimation(name) is { } animation)
        {
            EndCurves();

            // Nobody can wait for the end of what has none.
            Move(() => new CurveMovement(this, animation), animation.Looped ? null : onFinish);
            if (!animation.Looped)
                return;
        }

        onFinish?.Invoke();
    }

    /// <summary>Brings the node to the end of the curves that lead it, if they have one.</summary>
    public void EndCurves()
    {
        if (movement is not CurveMovement { HasEnd: true })
            return;

        // They show their end first, and let go with the step after it.
        StepMovement(TheEnd);
        StepMovement(0);
    }

    /// <summary>Leads the first nodes of a name, from here down, along the curves of a resource.</summary>
    public void SetAnim(string? name, string? target)
    {
        if (string.IsNullOrEmpty(target) || Node.name == target)
            PlayCurves(name);
        else
            Children.ForEach(child => child.SetAnim(name, target));
    }

    private void Begin(StageAnimation next)
    {
        ownMotion = next;
        next.Step(0);
    }

    private void StepMovement(int milliseconds)
    {
        if (movement?.Step(milliseconds) == false)
            Move(null);
    }

    private void Move(Func<StageAnimation>? begin, Action? onFinish = null)
    {
        Action? onReplaced = onMoved;
        movement?.Leave();
        movement = begin?.Invoke();
        onMoved = onFinish;
        onReplaced?.Invoke();
    }
}
