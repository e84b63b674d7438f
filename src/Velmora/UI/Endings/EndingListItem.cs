using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.UI.Framework;

namespace Velmora.UI.Endings;

/// <summary>One ending in the list: its picture, and what it takes to read it.</summary>
public sealed class EndingListItem : HXUIComponent
{
    /// <summary>What an ending is to the player.</summary>
    public enum EndingState
    {
        /// <summary>The player has come to no ending yet, and learns of none.</summary>
        Unknown,

        /// <summary>It can be found: nothing is told of it but that it is there.</summary>
        Hidden,

        /// <summary>It can be opened for its price.</summary>
        Closed,

        /// <summary>It can be read again.</summary>
        Open,
    }

    public Button? Button { get; set; }

    public Image? Picture { get; set; }

    /// <summary>Stands in the picture's place while the ending is a secret.</summary>
    public SceneObject? Silhouette { get; set; }

    public Label? Title { get; set; }

    public Label? Detail { get; set; }

    /// <summary>Marks the true ending.</summary>
    public SceneObject? TrueEnd { get; set; }

    public SceneObject? LockIcon { get; set; }

    public SceneObject? ReadMark { get; set; }

    public SceneObject? Price { get; set; }

    public Label? PriceText { get; set; }

    /// <summary>The ticket that it takes to read an open one again.</summary>
    public SceneObject? TicketPrice { get; set; }

    /// <summary>Says that the partner would like this one.</summary>
    public SceneObject? Wish { get; set; }

    public Label? WishText { get; set; }

    /// <param name="title">What the ending is called.</param>
    /// <param name="detail">What it is about.</param>
    /// <param name="picture">Its picture; none leaves the template's own.</param>
    /// <param name="isTrue">Whether it is the true one.</param>
    /// <param name="rubies">What it costs while it is closed; 0 hides the price.</param>
    /// <param name="takesTicket">Whether it costs a ticket once it is open.</param>
    /// <param name="state">What the player may do with it.</param>
    public void Show(string title, string detail, Sprite? picture, bool isTrue, int rubies, bool takesTicket, EndingState state)
    {
        Title.SetText(title);
        Detail.SetText(detail);
        if (picture is not null)
            Picture!.Sprite = picture;

        bool isOpen = state is EndingState.Open;
        bool isSecret = state is EndingState.Unknown or EndingState.Hidden;
        Silhouette!.IsActive = isSecret;
        Picture!.Color = isOpen ? Color.White : new Color(0.32f, 0.34f, 0.46f);
        TrueEnd!.IsActive = isTrue && !isSecret;
        LockIcon!.IsActive = !isOpen;
        ReadMark!.IsActive = isOpen;
        Price!.IsActive = state is EndingState.Closed && rubies > 0;
        PriceText.SetText($"{rubies}");
        TicketPrice!.IsActive = isOpen && takesTicket;
        Button!.Interactable = state is not EndingState.Unknown;
    }
}
