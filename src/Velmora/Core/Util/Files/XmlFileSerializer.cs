using System.Text;
using System.Xml;
using System.Xml.Linq;
using System.Xml.Serialization;

namespace Velmora.Core.Util.Files;

/// <summary>Reads and writes records by the element and attribute names that their type declares.</summary>
public static class XmlFileSerializer
{
    /// <summary>To add an element takes time for each one that it stands in, so the deepest documents would take hours.</summary>
    private const int MostDepth = 5000;

    /// <summary>Reads a record; text that is not well-formed or does not fit the type is an error.</summary>
    public static T? FromXmlText<T>(string text)
        where T : class
    {
        using XmlReader reader = CreateReader(new StringReader(text));
        return Read<T>(reader);
    }

    public static T? Load<T>(string path)
        where T : class
    {
        using XmlReader reader = CreateReader(File.OpenText(path));
        return Read<T>(reader);
    }

    public static T Save<T>(string path, T value)
        where T : class
    {
        using var buffer = new MemoryStream();
        using (XmlWriter writer = XmlWriter.Create(buffer, new XmlWriterSettings { Encoding = new UTF8Encoding(false), Indent = true }))
            new XmlSerializer(typeof(T)).Serialize(writer, value);

        SafeFile.Write(path, buffer.ToArray());
        return value;
    }

    /// <summary>The root of a document, whose parts still know their lines; text that is not well-formed is an error.</summary>
    public static XElement ReadElement(string text)
    {
        if (text.AsSpan().Count('<') > MostDepth)
            CheckDepth(text);

        using XmlReader reader = CreateReader(new StringReader(text));
        return XElement.Load(reader, LoadOptions.SetLineInfo);
    }

    /// <summary>
    /// The reader for every XML text of the game. Texts come from outside, so a document type is passed over:
    /// no entity can grow, and none can fetch a file or an address.
    /// </summary>
    public static XmlReader CreateReader(TextReader text) =>
        XmlReader.Create(text, new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore, XmlResolver = null, CloseInput = true });

    private static void CheckDepth(string text)
    {
        using XmlReader reader = CreateReader(new StringReader(text));
        while (reader.Read())
        {
            if (reader.Depth > MostDepth)
                throw new XmlException($"Its elements are nested more than {MostDepth} deep.", null, ((IXmlLineInfo)reader).LineNumber, 0);
        }
    }

    private static T? Read<T>(XmlReader reader)
        where T : class =>
        new XmlSerializer(typeof(T)).Deserialize(reader) as T;
}
