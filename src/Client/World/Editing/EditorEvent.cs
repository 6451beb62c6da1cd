namespace Pavuro.Client.World;

/// <summary>Editor events. Each value leads to one state of the state machine.</summary>
public enum EditorEvent
{
    EditCubes = 0,
    SelectCubes = 3,
    Rotating = 5,
    ObjectSelected = 12,

    /// <summary>Not a state: stands for the current one where an event to return to is required.</summary>
    UndefinedState = 18,
    ESWaitForSelect = 19,
    ESSettingsMenu = 20,
    ESWaitForGroup = 27,
    ESWaitForUngroup = 28,
    ESTranslate = 34,
    ESWaitForClone = 35,
    ESAddLink = 39,
    ESWalkMode = 41,
    ESInsert = 42,
    ESAddObjectLink = 43,
    ESBlueprintCreator = 44,
    CERoam = 45,
    CEEditBody = 46,
    ESTerrainEdit = 47,
    ESBodyCreator = 48,
    ESAddToMarketPlaceState = 49,
    CEAvatarAccessory = 50,
    PMAvatarAccessory = 51,
    CERoamUUI = 52,
    CEEditBodyUUI = 53,
    CEAvatarAccessoryUUI = 54,
    ESEnterCubeTutorial = 55,
    ESEditCubeTutorial = 56,
    ESLeaveCubeTutorial = 57,
    ESWaitForPlayModeAvatar = 58,
    ESWaitForBuildModeAvatar = 59,
}
