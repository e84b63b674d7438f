namespace Velmora.Services.Analytics;

/// <summary>What a story's script marks for the statistics.</summary>
public static class MetricsAnalyticsData
{
    public static void Record(string key, string value)
    {
        if (GameManager.Instance.LoadedSaveData is { } save)
            AnalyticsRecorder.Record(AnalyticsRecord.Metrics(save.EpisodeId, save.ChapterId, key, value), force: true);
    }
}
