using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Menu;

/// <summary>A row that says something and does something when it is pressed.</summary>
public sealed class SettingItem : HXUIComponent
{
    public const string PARAM_TITLE = "title";

    /// <summary>An action.</summary>
    public const string PARAM_ON_CLICK = "OnClick";

    public Label? Title { get; set; }

    public override void Init() => Title.SetText("");

    /// <summary>By now whoever made the row has told everything.</summary>
    public override void ExecuteAfterOneFrame() => Title.SetText(GetParameter<string>(PARAM_TITLE) ?? "");

    private void OnClick() => GetParameter<Action>(PARAM_ON_CLICK)?.Invoke();
}
