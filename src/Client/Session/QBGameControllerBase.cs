namespace Pavuro.Client.Session;

/// <summary>
/// The client's root object. So far only what the foundations ask of it; starting up, the frame's phases and quitting belong here
/// too and are being built in this folder.
/// </summary>
public abstract class QBGameControllerBase : Component
{
    static QBGameControllerBase? instance;

    public static bool IsAlive => instance != null;

    /// <summary>The session's, while there is one.</summary>
    public static QBNetworkGame.OperationRequests? OperationRequests { get; set; }

    /// <summary>The screens of play mode, while they exist.</summary>
    public static IPlayModeUI? PlayModeUI { get; set; }

    /// <summary>What cube models are drawn with.</summary>
    public static MaterialLoader? MaterialLoader { get; set; }

    protected override void OnCreate() => instance = this;

    protected override void OnDestroy()
    {
        if (ReferenceEquals(instance, this))
            instance = null;
    }
}
