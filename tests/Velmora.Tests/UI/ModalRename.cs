using Velmora.Engine.UI.TextFields;
using Velmora.UI.Framework;

namespace Velmora.Tests.UI;

/// <summary>The dialog that the documents make as an example.</summary>
public sealed class ModalRename : HXUIModal
{
    public InputField? Field { get; set; }

    public override void Init() => Field!.Text = GetParameter<string>("name") ?? "";

    private void OnOk()
    {
        string name = Field!.Text;
        Close(() => GetParameter<Action<string>>("cbOk")?.Invoke(name));
    }
}
