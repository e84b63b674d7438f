/*
 * Checks that XmlFileSerializer fills records by the names in their XML attributes, and how it
 * treats a document type in front of the root element.
 */
using System.Xml.Serialization;
using Velmora.Core.Util.Files;

namespace Velmora.Tests.Core.Util;

public sealed class XmlFileSerializerTests
{
    [XmlRoot("shelf")]
    public sealed class Shelf
    {
        [XmlAttribute("name")]
        public string? Name { get; set; }

        [XmlElement("book")]
        public List<string> Books { get; set; } = [];
    }

    [Fact]
    public void Records_are_read_by_their_declared_names()
    {
        // The unknown attribute and the unknown element are ignored, and repeated books gather in
        // one list.
        Shelf shelf = XmlFileSerializer.FromXmlText<Shelf>("""<shelf name="top" other="1"><pad/><book>A</book><book>B</book></shelf>""")!;
        Assert.Equal("top", shelf.Name);
        Assert.Equal(["A", "B"], shelf.Books);
        Assert.Throws<InvalidOperationException>(() => XmlFileSerializer.FromXmlText<Shelf>("<shelf>"));
    }

    [Fact]
    public void A_document_type_is_passed_over_and_its_entities_never_resolve()
    {
        string secret = Path.GetTempFileName();
        File.WriteAllText(secret, "secret");

        try
        {
            // The entity points to a file that really exists, so its text would turn up if it were
            // resolved.
            string type = $"""<!DOCTYPE shelf [<!ENTITY leak SYSTEM "{new Uri(secret)}">]>""";
            Assert.Equal(["A"], XmlFileSerializer.FromXmlText<Shelf>(type + "<shelf><book>A</book></shelf>")!.Books);
            // With the document type ignored, the reference names an undeclared entity, and the
            // read fails instead of returning a shelf.
            Assert.Throws<InvalidOperationException>(() => XmlFileSerializer.FromXmlText<Shelf>(type + "<shelf><book>&leak;</book></shelf>"));
        }
        finally
        {
            File.Delete(secret);
        }
    }
}
