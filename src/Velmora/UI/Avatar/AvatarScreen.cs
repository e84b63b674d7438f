using Velmora.Core.Util.Texts;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Avatar;

/// <summary>
/// Where two players who begin a story choose who they are in it: a character, a look and a name, and then together whether they
/// begin. The screen keeps the own choice and tells the partner's game of each step; the pages wait for those of the partner.
/// </summary>
public sealed class AvatarScreen : HXUIWindow
{
    /// <summary>Hands the screen to its pages.</summary>
    public const string WINDOW_ARGS_AVATAR_SCREEN = "WINDOW_ARGS_AVATAR_SCREEN";

    /// <summary>True lets a page arrive with its animation.</summary>
    public const string WINDOW_ARGS_IN_ANIM = "WINDOW_ARGS_IN_ANIM";

    private const int LongestName = 10;

    /// <summary>What the partner's game has not been told of yet: the way back to the characters, and then the latest step.</summary>
    private readonly List<SyncState> untold = [];

    public enum Page
    {
        CharacterSelect = 0,
        StyleSelect = 1,
        NameInput = 2,
        Confirm = 3,
    }

    /// <summary>Who can be chosen.</summary>
    [Transient]
    public AvatarCharacterDataManager AvatarDataManager { get; private set; } = new([]);

    [Transient]
    public AvatarSetting SelfAvatarSetting { get; set; }

    public AvatarCharacterData SelfAvatarCharacterData => AvatarDataManager.AvatarDatas[SelfAvatarSetting.AvatarIndex];

    /// <summary>Whether everybody in the room knows the latest step.</summary>
    public bool IsSyncStateTold => untold.Count == 0;

    /// <summary>What the partner shows; also what was shown last by one who is away.</summary>
    public PlayerCustomProperties? Partner => Room?.Partner?.PlayerProperties;

    /// <summary>How far the partner is; looking at the characters while there is none.</summary>
    public SyncState PartnerState => (SyncState)(Partner?.AvatarState.GetValue() ?? 0);

    /// <summary>What the partner has chosen. Only what the story really has counts.</summary>
    public AvatarSetting? PartnerSetting
    {
        get
        {
            if (Partner is not { } partner)
                return null;

            var setting = new AvatarSetting(partner.AvatarIndex.GetValue(), partner.AvatarLooksID.GetValue(), partner.AvatarPlayerName.GetValue());
            if (AvatarDataManager.GetStylePicture(setting.AvatarIndex, setting.LooksID) is null)
                return null;

            return IsValidName(setting.PlayerName) ? setting : setting with { PlayerName = ProposeName(setting.AvatarIndex) };
        }
    }

    /// <summary>The place among the two players, who begin with different characters.</summary>
    public static int Seat => Room is { LocalPlayer: { } own, Partner: { } partner } && partner.ActorNumber < own.ActorNumber ? 1 : 0;

    private static GroupRoom? Room => GroupScenarioManager.FindInstance()?.Client?.Room;

    public void ChangeWindow(Page page, bool isAnimated = false) => UIManager.ChangeWindow(
        $"Windows/AvatarCharacter{NameOf(page)}Page", new() { [WINDOW_ARGS_AVATAR_SCREEN] = this, [WINDOW_ARGS_IN_ANIM] = isAnimated });

    /// <summary>Makes the player another character. Its first look has been seen by then, so the looks begin with the second.</summary>
    public void ChooseCharacter(int character, string name) => SelfAvatarSetting = new(character, LooksID: 1, name);

    /// <summary>
    /// Has the partner's game told of a step, together with the present choice. Only the latest one counts; but whoever has gone back to the
    /// characters has to be seen there before anything else.
    /// </summary>
    public void SetSyncState(SyncState state)
    {
        untold.RemoveAll(step => step is not SyncState.Ready || state is SyncState.Ready);
        untold.Add(state);
    }

    public static bool IsValidName(string name) => TextValidation.IsValidName(name, LongestName);

    /// <summary>A name to propose for a character, the same in both games.</summary>
    public string ProposeName(int avatarIndex)
    {
        int[] places = DefaultNames.Read(Decider?.PlayerProperties.AvatarDefaultNameIndexList.GetValue());
        return DefaultNames.Find(AvatarDataManager.AvatarDatas[avatarIndex].GenderIdentities, places.ElementAtOrDefault(avatarIndex));
    }

    protected override void OnStart()
    {
        UIManager.Instance.FadeCanvasDirectly(false);
        StartTask(GameManager.Instance.OpenFigures(story =>
        {
            AvatarDataManager = AvatarCharacterDataManager.Load(story);
            if (AvatarDataManager.AvatarDatas.Count < 2)
                Refuse();
            else
                Begin();
        }));
    }

    protected override void OnFrame()
    {
        if (untold is not [var state, ..] || Room is not { LocalPlayer.PlayerProperties: { } own, Partner: not null })
            return;

        bool isKnown = (SyncState)own.AvatarState.GetValue() == state;
        if (!isKnown && !CanTell(state, PartnerState))
            return;

        Tell(own, state);
        if ((SyncState)own.AvatarState.GetValue() == state && !own.HasChanges)
            untold.RemoveAt(0);
    }

    /// <summary>The one of the two who chooses the names that are proposed.</summary>
    private static GroupPlayer? Decider =>
        new[] { Room?.LocalPlayer, Room?.Partner }.OfType<GroupPlayer>().MinBy(player => player.NickName, StringComparer.Ordinal);

    private static string NameOf(Page page) => page switch
    {
        Page.CharacterSelect => "Select",
        Page.StyleSelect => "SelectStyle",
        Page.NameInput => "InputName",
        _ => "Confirm",
    };

    /// <summary>Nobody gets more than a step ahead of the partner, who has to see each one that matters.</summary>
    private static bool CanTell(SyncState state, SyncState partner) => state switch
    {
        SyncState.Ready => partner is not SyncState.Sync,
        SyncState.Sync => partner <= SyncState.Sync,
        SyncState.SyncCompleted => partner >= SyncState.Sync,
        SyncState.Named => partner >= SyncState.SyncCompleted,
        SyncState.FinalDecision => partner >= SyncState.Named,
        _ => true,
    };

    private void Begin()
    {
        ChooseCharacter(Seat % AvatarDataManager.AvatarDatas.Count, "");
        if (Room is { LocalPlayer: { } own } && own == Decider)
        {
            own.PlayerProperties.AvatarDefaultNameIndexList.SetValue(DefaultNames.Draw(AvatarDataManager.AvatarDatas));
            own.PlayerProperties.AvatarDefaultNameIndexState.SetValue(1);
        }

        ChangeWindow(Page.CharacterSelect);
    }

    /// <summary>A story that has no two characters to choose is no story for two.</summary>
    private static void Refuse() => GlobalSceneManager.ShowMessageModal(
        MasterDataManager.I18N("STORY_NOT_STARTED"), MasterDataManager.I18N("STORY_ERROR"), GameManager.Instance.LeaveRoom);

    private void Tell(PlayerCustomProperties own, SyncState state)
    {
        own.AvatarState.SetValue((int)state);
        own.AvatarGenderIdentities.SetValue((int)SelfAvatarCharacterData.GenderIdentities);
        own.AvatarIndex.SetValue(SelfAvatarSetting.AvatarIndex);
        own.AvatarMatchingIdentifier.SetValue(UserDataManager.Instance.UserStatus.MatchingIdentifier ?? "");
        own.AvatarPlayerName.SetValue(SelfAvatarSetting.PlayerName);
        own.AvatarIsAvatarSelected.SetValue(state is SyncState.Ready ? 0 : 1);
        own.AvatarLooksID.SetValue(SelfAvatarSetting.LooksID);
    }
}
