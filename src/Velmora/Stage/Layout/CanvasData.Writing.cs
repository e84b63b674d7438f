using System.Text;
using System.Xml;
using Velmora.Core.Util.Files;

namespace Velmora.Stage.Layout;

// Writes a document with all that it included.
public sealed partial class CanvasData
{
    public string ToXml()
    {
        var text = new StringBuilder();
        using (XmlWriter writer = XmlWriter.Create(text, new XmlWriterSettings { Indent = true }))
        {
            writer.WriteStartElement("canvas");
            foreach ((string name, string value) in attributes)
                writer.WriteAttributeString(name, value);

            foreach (Layer layer in Layers)
            {
                writer.WriteStartElement("layer");
                writer.WriteAttributeString("name", layer.Name);
                if (layer.Camera is not null)
                    writer.WriteAttributeString("camera", layer.Camera);
                writer.WriteAttributeString("influence", layer.Influence.ToString());
                writer.WriteEndElement();
            }

            // What was included is written out.
            foreach (Node node in Nodes.Where(node => node.type != "include"))
                Write(node, writer, outerLayer: null);

            writer.WriteEndElement();
        }

        return text.ToString();
    }

    public string ToJson() => JsonHelper.ToJson(new Dictionary<string, object>
    {
        ["attributes"] = attributes,
        ["layers"] = Layers.Select(layer => new { name = layer.Name, camera = layer.Camera, influence = layer.Influence }),
        ["nodes"] = Nodes.Select(ToRecord),
    });

    private static void Write(Node node, XmlWriter writer, string? outerLayer)
    {
        writer.WriteStartElement(node.type);
        if (node.type != node.Kind && node.Kind != "node")
            writer.WriteAttributeString("as", node.Kind);

        foreach (NodeField field in NodeField.Of(node))
        {
            bool isDefault = field.Read(node) switch
            {
                null or "" => true,
                bool isVisible when field.Name == "visible" => isVisible,
                float place when field.Name is "x" or "y" => place == 0,
                string layer when field.Name == "layer" => layer == outerLayer,
                _ => field.Name == "type",
            };

            if (!isDefault)
                writer.WriteAttributeString(NameInDocument(field.Name), field.Read(node)!.ToString());
        }

        node.Children.ForEach(child => Write(child, writer, node.layer ?? outerLayer));
        writer.WriteEndElement();

        static string NameInDocument(string field) => field switch
        {
            "id" => "name",
            "name" => "uiname",
            _ => field,
        };
    }

    private static Dictionary<string, object?> ToRecord(Node node)
    {
        Dictionary<string, object?> record = NodeField.Of(node).ToDictionary(field => field.Name, field => field.Read(node));
        record["children"] = node.Children.Select(ToRecord);
        return record;
    }
}
