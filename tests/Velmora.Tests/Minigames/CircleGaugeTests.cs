using Velmora.Engine.Tests;
using Velmora.UI.Framework.Widgets;

namespace Velmora.Tests.Minigames;

public sealed class CircleGaugeTests : EngineTest
{
    /// <summary>The needle is in the arc from 0.5 to 0.52 seconds: at 30 frames a second no picture may ever show it there.</summary>
    [Theory]
    [InlineData(0.46f, false)]
    [InlineData(0.505f, true)]
    [InlineData(0.515f, true)]
    [InlineData(0.56f, false)]
    public void A_press_counts_the_same_at_any_number_of_frames(float pressTime, bool isSuccess)
    {
        foreach (int framesPerSecond in new[] { 30, 60, 144 })
        {
            CircleGauge gauge = Make<CircleGauge>();
            gauge.StickMaxAngle = 180;
            gauge.StickAroundTime = 1;
            gauge.FillAngle = -7.2f;
            gauge.FillAmount = 7.2f;
            gauge.StartAround();
            for (int frame = 1; frame < pressTime * framesPerSecond; frame++)
                Step(1f / framesPerSecond);

            Make<Finger>().Press = gauge.StopAround;
            Step(1f / framesPerSecond);
            Assert.Equal(isSuccess, gauge.IsSuccess);
        }
    }

    /// <summary>Presses are heard before anything moves.</summary>
    private sealed class Finger : Component
    {
        public Action? Press { get; set; }

        protected override void OnFrame() => Press!();
    }
}
