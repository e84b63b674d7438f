namespace Velmora.Core.Constants;

/// <summary>What the click record of the analytics counts, by the place of the click.</summary>
public static class ClickBehaviourKeys
{
    public static class ChapterEnd
    {
        public const string Group = "ch_end";
        public const string Jump = "jump";
    }

    public static class Click
    {
        public const string Group = "click";
        public const string GlobalUrl = "gl_url";
        public const string ChapterEndUrl = "ch_end_url";
        public const string PreviewEndUrl = "pv_end_url";

        /// <summary>The game's pages on social networks, then its news on two of them.</summary>
        public static IReadOnlyList<string> SocialPages { get; } = ["fb", "twitter", "vk", "instagram", "newsfb", "newsvk"];
    }

    public static class Ad
    {
        public const string Group = "ad";
        public const string Jump = "jump";
        public const string Display = "disp";
        public const string Menu = "menu";
        public const string Launch = "launch";
        public const string Back = "back";
        public const string Start = "start";
        public const string Slot = "slot";
    }
}
