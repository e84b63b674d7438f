using Velmora.Data.Stories;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Steps;

namespace Velmora.Multiplayer;

/// <summary>The two players of the room. Without a room nobody answers, so what waits for the partner stands still.</summary>
public sealed class RoomPair : IPair
{
    private StepValue own = StepValue.None;
    private AskValue ownAsk = AskValue.None;
    private bool wasTogether;

    /// <summary>The partner's flags at the last common step.</summary>
    public ScenarioFlags PartnerChapterFlags { get; private set; } = new();

    /// <summary>Those that outlive the chapter.</summary>
    public ScenarioFlags PartnerEndFlags { get; private set; } = new();

    public bool IsTogether => Client is { IsRoomReady: true };

    public int Breaks { get; private set; }

    public StepValue Own
    {
        get => Room?.LocalPlayer?.Step.Value ?? own;
        set
        {
            own = value;
            Room?.LocalPlayer?.ShowStep(value);
        }
    }

    public StepValue Partner => Room?.Partner?.Step.Value ?? StepValue.None;

    public AskValue OwnAsk
    {
        get => Room?.LocalPlayer?.Ask.Value ?? ownAsk;
        set
        {
            ownAsk = value;
            Room?.LocalPlayer?.Ask.Set(value);
        }
    }

    public AskValue PartnerAsk => Room?.Partner?.Ask.Value ?? AskValue.None;

    public bool HasLastWord => Room is { LocalPlayer: { } self, Partner: { } partner } && self.ActorNumber < partner.ActorNumber;

    public (string Chapter, string End) Flags => GameManager.Instance.LoadedSaveData is { } save
        ? (save.ChapterFlags.ToJson(), save.EndFlags.ToJson())
        : ("", "");

    private static GroupScenarioClient? Client => GroupScenarioManager.FindInstance()?.Client;

    private static GroupRoom? Room => Client?.Room;

    public void TakePartnerFlags(string chapter, string end) =>
        (PartnerChapterFlags, PartnerEndFlags) = (ScenarioFlags.Parse(chapter), ScenarioFlags.Parse(end));

    /// <summary>Notices when one of the two is cut off.</summary>
    public void Update()
    {
        if (wasTogether && !IsTogether)
            Breaks++;

        wasTogether = IsTogether;
    }
}
