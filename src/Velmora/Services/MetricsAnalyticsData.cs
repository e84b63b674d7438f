namespace Velmora.Services;

/// <summary>What a story's script marks for the statistics. Until there is a server it goes to the game's own log.</summary>
public static class MetricsAnalyticsData
{
    public static void Record(string key, string value) => Log.Info($"Metrics: {key} = {value}");
}
