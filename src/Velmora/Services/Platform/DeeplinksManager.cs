namespace Velmora.Services.Platform;

/// <summary>
/// Links that open the game and tell it something: <c>velmora://referrer?referrer=poster</c> says where the player has heard of it.
/// </summary>
public static class DeeplinksManager
{
    /// <summary>What tells where players come from is short; it travels in the head of every request.</summary>
    private const int LongestReferrer = 100;

    private const string ReferrerName = "referrer";

    /// <summary>Does what a link says. One that cannot be read, or says nothing that the game knows, is told in the log.</summary>
    public static void OnDeeplink(string link)
    {
        if (!Uri.TryCreate(link, UriKind.Absolute, out Uri? uri) || uri.Host.Length == 0)
        {
            Log.Warning($"This is no link for the game: {link}");
            return;
        }

        string[][] parameters = [.. uri.Query.TrimStart('?').Split('&').Select(parameter => parameter.Split('='))];
        if (parameters.DistinctBy(parameter => parameter[0]).Count() < parameters.Length)
            Log.Warning($"This link says something twice: {link}");
        else if (uri.Host == ReferrerName && Array.Find(parameters, parameter => parameter[0] == ReferrerName) is [_, var referrer, ..])
            KeepReferrer(Uri.UnescapeDataString(referrer));
        else
            Log.Warning($"The game cannot do what this link says: {link}");
    }

    private static void KeepReferrer(string referrer) =>
        AppUtility.SetReferrer(referrer.Length <= LongestReferrer ? referrer : referrer[..LongestReferrer]);
}
