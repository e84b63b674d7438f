using System.Xml;
using System.Xml.Linq;

namespace Velmora.Engine.Templates;

/// <summary>Something in a template that its author has to mend; the message begins with file and line.</summary>
public sealed class TemplateException : Exception
{
    internal TemplateException(string place, string message, Exception? cause = null)
        : base($"{place}: {message}", cause)
    {
    }

    internal TemplateException(XObject where, string message, Exception? cause = null)
        : this($"{where.BaseUri}:{((IXmlLineInfo)where).LineNumber}", message, cause)
    {
    }
}
