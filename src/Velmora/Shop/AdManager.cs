using Velmora.Audio;
using Velmora.Core.Constants.Templates;
using Velmora.Data.User;
using Velmora.UI.Game;

namespace Velmora.Shop;

/// <summary>
/// Shows videos that bring a reward. The game has no videos of others, so a short pause by the lamp takes their place. Meanwhile the
/// story stands still and is silent; however the pause ends, also with a change of scene, both go on as before.
/// </summary>
public sealed class AdManager : SingletonComponent<AdManager>
{
    private bool wasMuted;

    /// <summary>True while one is shown.</summary>
    public bool IsShowing { get; private set; }

    /// <summary>Whether the server lets videos be offered.</summary>
    public bool IsRewardedVideoAvailable() =>
        !IsShowing && UserDataManager.FindInstance() is { } user && (user.IsPrimaryAdNetworkEnabled || user.IsSecondaryAdNetworkEnabled);

    /// <summary>
    /// Shows one. When it was seen to its end, the first call is made, and in any case the last one when it has gone. Only when
    /// none can be shown the second call is made, and no other.
    /// </summary>
    public void ShowRewardedVideo(Action? onFinished, Action? onFailed, Action? onClosed)
    {
        if (!IsRewardedVideoAvailable()
            || GlobalSceneManager.ShowModal<ModalRewardedVideo>(ModalTemplateTable.RewardedVideo, hideOtherModals: false) is not { } video)
        {
            onFailed?.Invoke();
            return;
        }

        IsShowing = true;
        wasMuted = AudioManager.GetMute();
        AudioManager.MuteAll(true);
        GameUIManager.FindInstance()?.IsMenuPlayVideo = true;
        video.Ended = isSeen =>
        {
            IsShowing = false;
            AudioManager.MuteAll(wasMuted);
            GameUIManager.FindInstance()?.IsMenuPlayVideo = false;
            if (isSeen)
                onFinished?.Invoke();

            onClosed?.Invoke();
        };
    }

    protected override void OnWake() => ClaimInstance();
}
