namespace Pavuro.Client.Session;

/// <summary>Loads the scenes with a mode's screens into the running game.</summary>
public sealed class LevelLoader : Component
{
    /// <summary>For keyboard and mouse. Builders also need the play screens, for playtests.</summary>
    public static readonly IReadOnlyDictionary<ScenesForMode, string[]> Desktop = new Dictionary<ScenesForMode, string[]>
    {
        [ScenesForMode.PlayMode] = ["DesktopPlayModeGUI"],
        [ScenesForMode.PlayModeTourist] = ["DesktopPlayModeGUI"],
        [ScenesForMode.EditMode] = ["DesktopEditModeGUI", "DesktopPlayModeGUI"],
        [ScenesForMode.AvatarEditMode] = ["DesktopAvatarEditModeGUI"],
    };

    /// <summary>For touch screens, which only offer play mode.</summary>
    public static readonly IReadOnlyDictionary<ScenesForMode, string[]> Touch = new Dictionary<ScenesForMode, string[]>
    {
        [ScenesForMode.PlayMode] = ["AndroidPlayModeGUI"],
        [ScenesForMode.PlayModeTourist] = ["AndroidPlayModeGUI"],
    };

    readonly List<SceneLoad> pendingScenes = [];
    Action? callback;

    public IReadOnlyDictionary<ScenesForMode, string[]> ScenesForModeMap { get; set; } = Desktop;

    /// <summary>Calls back once, when all of the mode's scenes are loaded.</summary>
    public void LoadScenes(QBGameMode mode, bool isTourist, Action callback)
    {
        foreach (string scene in ScenesForModeMap[ScenesFor(mode, isTourist)])
            pendingScenes.Add(Scenes.LoadAdditive(scene));
        this.callback = callback;
    }

    /// <summary>Whether there are screens for the mode.</summary>
    public bool Offers(QBGameMode mode) => ScenesForModeMap.ContainsKey(ScenesFor(mode, isTourist: false));

    static ScenesForMode ScenesFor(QBGameMode mode, bool isTourist) => mode switch
    {
        QBGameMode.Edit => ScenesForMode.EditMode,
        QBGameMode.CharacterEditor => ScenesForMode.AvatarEditMode,
        _ => isTourist ? ScenesForMode.PlayModeTourist : ScenesForMode.PlayMode,
    };

    protected override void Update()
    {
        pendingScenes.RemoveAll(static load => load.IsDone);
        if (pendingScenes.Count > 0 || callback is not { } loaded)
            return;
        callback = null;
        loaded();
        StartRoutine(WaitForFrames.Frames(3, () => BrowserComm.ToJavaScript.ExternalCall("readyForAd")));
    }
}

/// <summary>Sets of screens that are loaded for a session.</summary>
public enum ScenesForMode
{
    PlayMode = 0,
    PlayModeTourist = 2,
    EditMode = 3,
    AvatarEditMode = 4,
}
