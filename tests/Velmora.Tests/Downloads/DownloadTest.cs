using Velmora.Data.Resources.Downloads;
using Velmora.Engine.Tests;

namespace Velmora.Tests.Downloads;

/// <summary>A test whose files come over a real line, from a storage of its own.</summary>
public abstract class DownloadTest : EngineTest
{
    protected DownloadTest()
    {
        Storage = new TestStorage();
        Make<DownloadManager>();
        Step();
    }

    protected TestStorage Storage { get; }

    protected DownloadFileInfo Offer(string name) => new() { Url = Storage.Url(name), Path = name, Hash = name, EncryptionKey = "", Kb = 300 };
}
