namespace Velmora.Core.Constants.Server;

/// <summary>What the header <see cref="ApiHeaderNames.Status"/> says about an answer.</summary>
public static class ApiStatusCodes
{
    public const int Success = 1;
    public const int Error = 2;

    /// <summary>This version of the app is too old; the player is led to the store.</summary>
    public const int ForceUpdate = 3;

    /// <summary>The client has to sign in again before it goes on.</summary>
    public const int SignInAgain = 4;

    public const int Maintenance = 100;
}
