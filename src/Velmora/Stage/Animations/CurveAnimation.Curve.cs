namespace Velmora.Stage.Animations;

public sealed partial class CurveAnimation
{
    /// <summary>Values at times, and what lies between them. The keys stay in the order in which they were written.</summary>
    public sealed class Curve<T>(Func<T, T, float, T> interpolate)
        where T : struct
    {
        private readonly List<(int Time, T Value)> keys = [];

        /// <summary>The time in milliseconds after which a looped curve begins anew.</summary>
        public int Length { get; set; }

        public bool Looped { get; set; }

        public void Add(int time, T value)
        {
            keys.Add((time, value));
            Length = time;
        }

        /// <summary>The value at a time in milliseconds; the first and last ones hold before and after them.</summary>
        public T Get(int time)
        {
            if (Looped && time > Length)
                time = Length < 1 ? 0 : time % Length;

            for (int i = 0; i < keys.Count; i++)
            {
                if (keys[i].Time < time)
                    continue;

                if (i == 0)
                    return keys[0].Value;

                (int start, T from) = keys[i - 1];
                return interpolate(from, keys[i].Value, (float)(time - start) / (keys[i].Time - start));
            }

            return keys[^1].Value;
        }
    }
}
