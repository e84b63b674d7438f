using System.Diagnostics;
using Velmora.Data.Resources.Downloads;
using Velmora.Engine.Tests;

namespace Velmora.Tests.Downloads;

/// <summary>A test whose files come over a real line, from a storage of its own.</summary>
public abstract class DownloadTest : EngineTest
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    protected DownloadTest()
    {
        Storage = new TestStorage();
        Make<DownloadManager>();
        Step();
    }

    protected TestStorage Storage { get; }

    protected DownloadFileInfo Offer(string name) => new() { Url = Storage.Url(name), Path = name, Hash = name, EncryptionKey = "", Kb = 300 };

    /// <summary>Runs frames until something is the case; what comes over the line takes its own time.</summary>
    protected void StepUntil(Func<bool> isThere)
    {
        for (long start = Stopwatch.GetTimestamp(); !isThere(); Thread.Sleep(1))
        {
            Assert.True(Stopwatch.GetElapsedTime(start) < Patience, "Nothing more happens.");
            Step();
        }
    }
}
