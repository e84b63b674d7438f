namespace Velmora.Core.Constants;

/// <summary>How an episode is played, and who answers a choice in it.</summary>
public enum PlayType
{
    Group,
    Solo,
    SoloNoSync,
    Viewer,
}
