using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Leads out of the lobby, by whatever screens the game calls for. Between two rounds it waits for the next one, unless there is
/// something to read until then.
/// </summary>
public sealed class LobbyStateButton : Component
{
    bool waits;

    // The scene names these. Where a press anywhere will do, a PointerDownController lies beside it in place of a button.

    public Button? Button { get; set; }

    /// <summary>A ring that empties until the next round.</summary>
    public Image? CountdownFill { get; set; }

    /// <summary>Says that an advertisement follows.</summary>
    public AdSign? AdSign { get; set; }

    LobbyFlowMenu Menu => FindAbove<LobbyFlowMenu>()!;

    static bool IsPlaying => QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode.Value == SpawnRoleModeType.Playing;

    protected override void OnCreate()
    {
        Button.OrNone()?.Clicked += Press;
        Get<PointerDownController>().OrNone()?.Initialize(Press);
    }

    protected override void OnEnable() => Wait(false);

    protected override void Update()
    {
        CountdownFill.OrNone()?.Object.SetActive(PlayWait.RoundHasEnded);
        CountdownFill.OrNone()?.FillAmount = QBGameControllerBase.Game.NetworkGameStateListener.CountdownInPercentage;
        AdSign.OrNone()?.Show(!PlayWait.RoundHasEnded && !IsPlaying && PlayButtonAd.IsNext);
        if (!waits || PlayWait.RoundHasEnded)
            return;
        Wait(false);
        Go();
    }

    void Press()
    {
        // Who only had a look at the menu goes on.
        if (IsPlaying)
            QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        else
            PlayButtonAd.ShowBefore(this, GoAsSoonAsPossible);
    }

    void GoAsSoonAsPossible()
    {
        Menu.UpdateAvailableMenues();
        if (PlayWait.RoundHasEnded && !Menu.HasBriefing)
            Wait(true);
        else
            Go();
    }

    void Wait(bool value)
    {
        waits = value;
        Button.OrNone()?.Interactable = !value;
    }

    void Go()
    {
        if (Menu.NextMenuType == LobbyFlowMenuType.None)
            QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        else
            Menu.Open(Menu.NextMenuType);
    }
}
