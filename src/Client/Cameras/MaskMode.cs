namespace Pavuro.Client.Cameras;

/// <summary>What the main camera draws.</summary>
public enum MaskMode
{
    Default,

    /// <summary>The avatar alone in front of the sky.</summary>
    AvatarLobbyFocus,

    SkyBoxOnly,
}
