using System.Collections;
using Velmora.Engine.Tasks;
using Velmora.UI.Framework;

namespace Velmora.Minigames.Challenges;

/// <summary>Shows for some time how a challenge went.</summary>
public class QTEResultItem : HXUIBase
{
    public const string PARAM = "Param";

    protected ResultParam Param { get; private set; } = null!;

    public override void Init()
    {
        Param = GetParameter<ResultParam>(PARAM) ?? throw new InvalidOperationException($"{this} needs a result.");
        StartTask(Run());

        IEnumerator Run()
        {
            yield return Show();
            Param.CbFinished();
        }
    }

    protected virtual IEnumerator Show()
    {
        yield return Wait.Seconds(Param.Duration);
    }

    public sealed record ResultParam
    {
        public required bool IsSuccess { get; init; }

        /// <summary>Seconds.</summary>
        public required float Duration { get; init; }

        public required Action CbFinished { get; init; }
    }
}
