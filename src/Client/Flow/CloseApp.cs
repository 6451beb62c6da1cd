using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>Asks before the player leaves the game.</summary>
public sealed class CloseApp : Component
{
    /// <summary>Hidden until it is asked.</summary>
    public SceneObject? Question { get; set; }

    public void Close() => Question?.SetActive(true);

    public void OnQuitDialogueResponse(bool wantsToQuit)
    {
        Question?.SetActive(false);
        if (wantsToQuit)
            QBGameControllerBase.ApplicationQuit(null);
    }

    /// <summary>The lobby was left while the question stood open.</summary>
    protected override void OnDisable() => Question?.SetActive(false);
}
