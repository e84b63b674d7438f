using System.Xml;
using System.Xml.Linq;
using Velmora.Engine.Content;

namespace Velmora.Engine.Templates;

/// <summary>Reads XML so that every element knows its file and line.</summary>
internal static class TemplateFile
{
    public static XElement Read(string file) => Parse(File.ReadAllText(file), ContentFiles.NameForMessages(file));

    public static XElement Parse(string text, string name)
    {
        try
        {
            var settings = new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit };
            using var reader = XmlReader.Create(new StringReader(text), settings, name);
            return XDocument.Load(reader, LoadOptions.SetLineInfo | LoadOptions.SetBaseUri).Root!;
        }
        catch (XmlException exception)
        {
            string message = exception.Message.Split(" Line ")[0];
            throw new TemplateException($"{name}:{exception.LineNumber}", message, exception);
        }
    }
}
