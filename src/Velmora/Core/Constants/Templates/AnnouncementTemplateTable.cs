namespace Velmora.Core.Constants.Templates;

/// <summary>Templates of the announcements.</summary>
public static class AnnouncementTemplateTable
{
    public static TemplateTable Paths { get; } = new(
        "Prefabs/Announcements/",
        ("ANNOUNCE_NOTICE", "AnnounceNotice"),
        ("ANNOUNCE_PRESENT", "AnnouncePresent"));

    public static string Notice => Paths["ANNOUNCE_NOTICE"];

    public static string Present => Paths["ANNOUNCE_PRESENT"];
}
