using Velmora.Data.Stories;

namespace Velmora.Data.Resources.Downloads;

/// <summary>The files to fetch before a chapter begins: all of its own, and those of later chapters that there is room for.</summary>
public sealed class DownloadPlan
{
    private const int KbInMb = 1024;

    private readonly List<DownloadFileInfo> files = [];

    /// <param name="needed">What the chapter lacks.</param>
    /// <param name="later">What the chapters behind it lack.</param>
    /// <param name="offers">What the server says of the files, by their hashes.</param>
    /// <param name="limitMb">Up to this size later files come along.</param>
    /// <param name="freeMb">What the disk has room for.</param>
    public DownloadPlan(
        IEnumerable<ManifestAsset> needed,
        IEnumerable<ManifestAsset> later,
        IReadOnlyDictionary<string, DownloadFileInfo> offers,
        int limitMb,
        int freeMb)
    {
        files.AddRange(Find(needed));
        Kb = files.Sum(file => (long)file.Kb);
        HasRoom = Kb / KbInMb <= freeMb;

        foreach (DownloadFileInfo file in Find(later).Except(files))
        {
            long mb = (Kb + file.Kb) / KbInMb;
            if (mb >= limitMb || mb >= freeMb)
                continue;

            files.Add(file);
            Kb += file.Kb;
        }

        IEnumerable<DownloadFileInfo> Find(IEnumerable<ManifestAsset> assets) =>
            assets.Select(asset => offers.GetValueOrDefault(asset.Hash ?? "")).OfType<DownloadFileInfo>().Distinct();
    }

    public IReadOnlyList<DownloadFileInfo> Files => files;

    /// <summary>The size of all files together.</summary>
    public long Kb { get; }

    /// <summary>False when not even the chapter's own files fit on the disk.</summary>
    public bool HasRoom { get; }
}
