using System.Text.Json.Nodes;
using Velmora.Engine.Tests;
using Velmora.Services.Analytics;
using Velmora.Wire;

namespace Velmora.Tests.Services;

public sealed class AnalyticsTests : EngineTest
{
    [Fact]
    public void Records_wait_until_the_server_has_taken_them()
    {
        AnalyticsRecorder.Record(AnalyticsRecord.AssetDownload(1, 2, 3, 4, 1250.7));
        AnalyticsRecorder.Record(AnalyticsRecord.Metrics(2, 3, "lamp", "\"灯\""));
        string first = Ids()[0];
        Assert.StartsWith(
            $$"""{"list":[{"type":"asset_download","plovra_id":1,"episode_id":2,"chapter_id":3,"asset_num":4,"ms":1250.0,"id":"{{first}}"},{"type":"metrics","episode_id":2,"chapter_id":3,"key":"lamp","value":"\"\u706F\"",""",
            AnalyticsRecorder.BuildUploadJson(),
            StringComparison.Ordinal);

        AnalyticsRecorder.Unpack(WireValue.Map(("011002", "no list")));
        Assert.Equal(2, Ids().Length);
        AnalyticsRecorder.Unpack(WireValue.Map(("011002", WireValue.List([first, "unknown"]))));
        Assert.Single(Ids());
    }

    [Fact]
    public void One_request_takes_a_few_records_and_the_next_one_the_others()
    {
        foreach (int size in new[] { 6000, 5000, 100 })
            AnalyticsRecorder.Record(AnalyticsRecord.Metrics(1, 1, "key", new string('x', size)));

        Assert.Equal(2, Ids().Length);
    }

    [Fact]
    public void A_damaged_file_keeps_the_records_before_the_damage()
    {
        AnalyticsRecorder.Record(AnalyticsRecord.Review(5));
        AnalyticsRecorder.Record(AnalyticsRecord.Review(4));
        string first = Ids()[0];
        byte[] file = File.ReadAllBytes(AnalyticsRecorder.AnalyticsDataPath);
        AnalyticsRecorder.Forget();

        File.WriteAllBytes(AnalyticsRecorder.AnalyticsDataPath, file[..^20]);
        Assert.Equal([first], Ids());
    }

    [Fact]
    public void The_server_can_end_the_recording_but_for_what_stories_mark()
    {
        AnalyticsRecorder.DisableRecording();
        AnalyticsRecorder.Record(AnalyticsRecord.Review(5));
        AnalyticsRecorder.Record(AnalyticsRecord.Metrics(1, 1, "lamp", ""), force: true);
        Assert.Single(Ids());
    }

    private static string[] Ids() =>
        [.. JsonNode.Parse(AnalyticsRecorder.BuildUploadJson())!["list"]!.AsArray().Select(record => (string)record!["id"]!)];
}
