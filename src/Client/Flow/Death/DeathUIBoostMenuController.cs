using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Leads a dead player back into play. Until they press "Respawn", they wait as a ghost.</summary>
public sealed class DeathUIBoostMenuController : DeathBar
{
    List<PausesCountdownOnHover> offers = [];
    float passed, wait, minWait;
    bool wantsToPlay, isOver;

    /// <summary>A ring that empties until the player becomes a ghost, or plays.</summary>
    public required Image TimerFill { get; set; }

    /// <summary>Says where the player will respawn.</summary>
    public required Text RestartText { get; set; }

    public required Button RespawnButton { get; set; }

    /// <summary>Shows whether an ad comes first.</summary>
    public required AdLabel AdSign { get; set; }

    /// <summary>Removes the player's checkpoint. Available until the player plays again.</summary>
    public required Button ResetButton { get; set; }

    /// <summary>Opens the menu.</summary>
    public required Button MenuButton { get; set; }

    /// <summary>Seconds until the player becomes a ghost if they press nothing.</summary>
    public float TimeUntilGhostMode { get; set; } = 2;

    static AvatarCommandsPlayModeManager Commands => QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;

    /// <summary>Called after the bar has been added to the UI stack.</summary>
    /// <param name="minWait">Minimum seconds until the player can respawn.</param>
    public void Initialize(float minWait)
    {
        (wait, this.minWait) = (TimeUntilGhostMode, minWait);
        offers = Object.GetAllBelow<PausesCountdownOnHover>(includeInactive: true);
        RespawnButton.Clicked += OnRespawn;
        ResetButton.Clicked += OnResetToSpawnPoint;
        // Reacts when the button is pressed, not when it is released, to save time.
        foreach (var button in (Button[])[RespawnButton, ResetButton])
            button.Get<PointerDownController>()!.Initialize(() =>
            {
                if (button.IsInteractable)
                    button.Click();
            });
        MenuButton.Clicked += OpenMenu;
        ShowPlace();
    }

    /// <summary>Respawns the player as soon as possible.</summary>
    public void OnRespawn()
    {
        if (wantsToPlay)
            return;
        if (FindAbove<DeathPromotionController>() is { } promotions)
            promotions.TryShowPromotion(this, (_, _) => Respawn());
        else
            Respawn();
    }

    public void OnResetToSpawnPoint()
    {
        // The click may be meant for an offer that was in the same position until its time was over.
        if (IsNew && !wantsToPlay)
            return;
        QBGameControllerBase.LocalPlayer.ResetCheckpoint();
        ShowPlace();
        if (QBGameControllerBase.LocalPlayer.IsHidden)
            Commands.SetToSpawnPoint();
        OnRespawn();
    }

    /// <summary>Opens the menu, where the player can continue at any time. Does nothing if the player is already respawning.</summary>
    public void OpenMenu()
    {
        if (wantsToPlay || isOver)
            return;
        isOver = true;
        if (QBGameControllerBase.LocalPlayer.IsDead)
            Commands.SpawnAsGhost();
        FindAbove<IUIStack>()?.Close(Object);
        QBGameControllerBase.PlayModeUI?.InLobbyState = true;
    }

    protected override void Update()
    {
        AdSign.Show(FindAbove<DeathPromotionController>() is { IsAdNext: true });
        if (isOver || !wantsToPlay && (IsHeld || offers.Exists(static offer => offer.IsPointerOver)))
            return;
        passed += Time.Delta;
        TimerFill.FillAmount = passed < wait ? 1 - passed / wait : 0;
        if (passed < wait)
            return;
        if (wantsToPlay)
        {
            // Respawn directly: a ghost would come back without protection.
            Commands.EnterPlayingState();
            QBGameControllerBase.PlayModeUI?.InLobbyState = false;
        }
        else if (QBGameControllerBase.LocalPlayer.IsDead)
            Commands.SpawnAsGhost();
    }

    void Respawn()
    {
        if (isOver)
            return;
        (wantsToPlay, wait) = (true, minWait);
        RespawnButton.Interactable = MenuButton.Interactable = false;
        Commands.SetRespawnWhenPossible();
    }

    void ShowPlace()
    {
        bool hasCheckpoint = QBGameControllerBase.LocalPlayer.GetCheckpoint() is not null;
        RestartText.Value = hasCheckpoint ? TM._("Respawning at checkpoint...") : TM._("Respawning at start...");
        ResetButton.Object.SetActive(hasCheckpoint);
    }
}
