using System.Numerics;

namespace Velmora.Stage.Layout;

public sealed partial class CanvasData
{
    /// <summary>A part of the stage. One of this very type shows nothing itself and groups others.</summary>
    public class Node(string kind = "node")
    {
        /// <summary>The key by which the script and the layout name the node.</summary>
        public string id = "";

        /// <summary>The name that variables and the parts of an object go by; the id unless the document gives another.</summary>
        public string name = "";

        /// <summary>The name of the node's element, which need not be its kind.</summary>
        public string type = kind;

        /// <summary>The stage layer that the node is drawn on; none takes over that of the parent.</summary>
        public string? layer;

        public bool visible = true;

        /// <summary>In canvas units from the place of the parent.</summary>
        public float x, y;

        public float scale = 1;

        public float avatarIndex = -1;

        /// <summary>The file and the line that describe the node, for messages.</summary>
        public string Source { get; internal set; } = "";

        /// <summary>The name of the elements that make nodes of this type.</summary>
        public string Kind { get; } = kind;

        public List<Node> Children { get; private set; } = [];

        public Vector2 GetPos() => new(x, y);

        public void SetPos(Vector2 position) => (x, y) = (position.X, position.Y);

        /// <summary>The resource paths of all that the node and those below it show.</summary>
        public virtual IEnumerable<string> GetAssetsList() => Children.SelectMany(child => child.GetAssetsList());

        /// <summary>Calls an action with the node and all below it, parents first.</summary>
        public void ForEach(Action<Node> action)
        {
            action(this);
            Children.ForEach(child => child.ForEach(action));
        }

        /// <summary>Also tells the action where the space of each node's parent lies, and how large it is.</summary>
        public void ForEach(Action<Node, Vector2, float> action, Vector2 position, float size)
        {
            action(this, position, size);
            Children.ForEach(child => child.ForEach(action, position + (GetPos() * size), scale * size));
        }

        /// <summary>Takes over all that nodes of every type have. The children belong to both then.</summary>
        public void CopyBaseFrom(Node? other)
        {
            if (other is null)
                return;

            (id, name, type, layer, visible) = (other.id, other.name, other.type, other.layer, other.visible);
            (x, y, scale, avatarIndex) = (other.x, other.y, other.scale, other.avatarIndex);
            (Source, Children) = (other.Source, other.Children);
        }

        /// <summary>The variables that choose among variants in the node, each with the names that it can have.</summary>
        public OrderedDictionary<string, List<string>> GetVars()
        {
            OrderedDictionary<string, List<string>> variables = new(StringComparer.Ordinal);
            ForEach(node =>
            {
                if (node is not Variants { name.Length: > 0 })
                    return;

                if (!variables.TryGetValue(node.name, out List<string>? names))
                    variables.Add(node.name, names = []);

                names.AddRange(node.Children.Select(child => child.name).Where(choice => choice.Length > 0).Except(names));
            });

            return variables;
        }

        /// <summary>Sets a field as a document would; false when there is none of this name, or the text is nothing for it.</summary>
        public bool SetAttribute(string fieldName, string value)
        {
            if (NodeField.Find(this, fieldName) is not { } field)
                return false;

            if (field.TryWrite(this, value))
                return true;

            Log.Error($"{fieldName} of \"{id}\" cannot be \"{value}\".");
            return false;
        }
    }
}
