namespace Pavuro.Client.Cameras;

/// <summary>What a camera is for. A set holds one of each at most.</summary>
public enum CameraType
{
    None = -1,
    ThirdPerson = 0,
    EditorCamera = 1,
    LobbyState = 6,
    TransitionCamera = 7,
    VehicleCamera = 10,
    AirCraftCamera = 11,
    AvatarEditModeCamera = 12,
    FirstPersonCamera = 16,
    TimeAttackFlagDebriefingCamera = 17,
    TimeAttackFlagCountdownCamera = 18,
    GhostCamera = 19,
    DeadCamera = 20,
}
