using Velmora.Core.Util.Files;

namespace Velmora.Data.Master;

/// <summary>A table of stories by their numbers, which can be written to a file.</summary>
public sealed class PlovraMaster
{
    private const int V = 0;

    public Dictionary<int, PlovraMasterData> PlovraList { get; set; } = [];

    public void Write(BinaryWriter writer)
    {
        writer.Write(V);
        writer.Write(PlovraList.Count);
        foreach (PlovraMasterData plovra in PlovraList.Values)
            BinaryBlockIO.WriteBlock(writer, plovra.Write);
    }

    /// <summary>Adds the stories of a file. Of two with one number the later counts; a table of a newer game adds none.</summary>
    public void Read(BinaryReader reader)
    {
        if (reader.ReadInt32() > V)
            return;

        for (int left = reader.ReadInt32(); left > 0; left--)
        {
            var plovra = new PlovraMasterData();
            BinaryBlockIO.ReadBlock(reader, plovra.Read);
            PlovraList[plovra.PlovraId] = plovra;
        }
    }
}
