using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Leads out of the lobby, through the screens that the game needs. Between two rounds, it waits for the next one, unless there is a
/// briefing to read.
/// </summary>
public sealed class LobbyStateButton : Component
{
    bool waits;

    // Set by the scene. If players can press anywhere, a PointerDownController is used instead of a button.

    public Button? Button { get; set; }

    /// <summary>A ring that empties until the next round.</summary>
    public Image? CountdownFill { get; set; }

    /// <summary>Shows whether an ad comes first.</summary>
    public AdLabel? AdSign { get; set; }

    LobbyFlowMenu Menu => FindAbove<LobbyFlowMenu>()!;

    protected override void OnCreate()
    {
        Button.OrNull()?.Clicked += Press;
        Get<PointerDownController>().OrNull()?.Initialize(Press);
    }

    protected override void OnEnable() => Wait(false);

    protected override void Update()
    {
        CountdownFill.OrNull()?.Object.SetActive(QBGameControllerBase.Game.IsRoundOver);
        CountdownFill.OrNull()?.FillAmount = QBGameControllerBase.Game.NetworkGameStateListener.CountdownInPercentage;
        AdSign.OrNull()?.Show(!QBGameControllerBase.Game.IsRoundOver && !PlayWait.IsInWorld && PlayButtonAd.IsNext);
        if (!waits || QBGameControllerBase.Game.IsRoundOver)
            return;
        Wait(false);
        Go();
    }

    void Press()
    {
        // The player only opened the menu, and continues.
        if (PlayWait.IsInWorld)
            QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        else
            PlayButtonAd.ShowBefore(this, GoAsSoonAsPossible);
    }

    void GoAsSoonAsPossible()
    {
        Menu.UpdateAvailableMenues();
        if (QBGameControllerBase.Game.IsRoundOver && !Menu.HasBriefing)
            Wait(true);
        else
            Go();
    }

    void Wait(bool value)
    {
        waits = value;
        Button.OrNull()?.Interactable = !value;
    }

    void Go()
    {
        if (Menu.NextMenuType == LobbyFlowMenuType.None)
            QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        else
            Menu.Open(Menu.NextMenuType);
    }
}
