namespace Pavuro.Client.Session;

/// <summary>The sets of screens that are loaded for a session.</summary>
public enum ScenesForMode
{
    PlayMode = 0,
    PlayModeTourist = 2,
    EditMode = 3,
    AvatarEditMode = 4,
}
