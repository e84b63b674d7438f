namespace Velmora.Stage.Layout;

public sealed partial class CanvasData
{
    /// <summary>What an editor has changed about a layout, by name.</summary>
    public sealed class Modifications
    {
        private const float SmallestChange = 0.00001f;

        private readonly OrderedDictionary<string, object> data = new(StringComparer.Ordinal);

        /// <summary>Each name with true, or with how much a number has changed in all.</summary>
        public IEnumerable<KeyValuePair<string, object>> Changes => data;

        public void Changed(string name) => data[name] = true;

        public void ChangedFloat(string name, float delta)
        {
            if (MathF.Abs(delta) >= SmallestChange)
                data[name] = (data.GetValueOrDefault(name) is float sum ? sum : 0) + delta;
        }

        public void Clear() => data.Clear();
    }
}
