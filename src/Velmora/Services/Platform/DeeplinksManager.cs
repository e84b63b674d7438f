namespace Velmora.Services.Platform;

/// <summary>
/// Links that open the game and tell it something: <c>velmora://referrer?referrer=poster</c> says where the player has heard of it.
/// </summary>
public static class DeeplinksManager
{
    /// <summary>Does what a link says. One that cannot be read, or says nothing that the game knows, is told in the log.</summary>
    public static void OnDeeplink(string link)
    {
        if (!Uri.TryCreate(link, UriKind.Absolute, out Uri? uri) || uri.Host.Length == 0)
        {
            Log.Warning($"This is no link for the game: {link}");
            return;
        }

        string[][] parameters = [.. uri.Query.TrimStart('?').Split('&').Select(parameter => parameter.Split('=')).Where(parameter => parameter.Length > 1)];
        if (parameters.DistinctBy(parameter => parameter[0]).Count() < parameters.Length)
            Log.Warning($"This link says something twice: {link}");
        else if (!AppManager.AddCommand(uri.Host, parameters.ToDictionary(parameter => parameter[0], parameter => Uri.UnescapeDataString(parameter[1]))))
            Log.Warning($"The game cannot do what this link says: {link}");
    }
}
