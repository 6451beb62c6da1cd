using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Leads a dead player back into play. Until they press "Respawn", they wait as a ghost.</summary>
public sealed class DeathUIBoostMenuController : DeathBar
{
    /// <summary>Seconds.</summary>
    const float MaxRespawnWait = 2;

    SpawnRoleVariable<SpawnRoleModeType>? mode;
    List<TakesTime> offers = [];
    float passed, wait, leastWait;
    bool wantsToPlay, isOver;

    /// <summary>A ring that empties until the player becomes a ghost, or plays.</summary>
    public required Image TimerFill { get; set; }

    /// <summary>Says where he will begin.</summary>
    public required Text RestartText { get; set; }

    public required Button RespawnButton { get; set; }

    /// <summary>Says that an advertisement follows.</summary>
    public required AdSign AdSign { get; set; }

    /// <summary>Forgets his checkpoint.</summary>
    public required Button ResetButton { get; set; }

    /// <summary>Leads to the menu.</summary>
    public required Button MenuButton { get; set; }

    /// <summary>Seconds until the player becomes a ghost if they press nothing.</summary>
    public float TimeUntilGhostMode { get; set; } = 2;

    static AvatarCommandsPlayModeManager Commands => QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;

    /// <summary>Once it lies on the stack.</summary>
    /// <param name="leastWait">Seconds until he plays if he asks for it at once.</param>
    public void Initialize(float leastWait)
    {
        (wait, this.leastWait) = (TimeUntilGhostMode, MathF.Min(MaxRespawnWait, leastWait));
        offers = Object.GetAllBelow<TakesTime>(includeInactive: true);
        mode = QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode;
        mode.OnChange += OnModeChange;
        RespawnButton.Clicked += OnRespawn;
        ResetButton.Clicked += OnResetToSpawnPoint;
        // He doesn't want to wait until his finger is up again.
        foreach (var button in (Button[])[RespawnButton, ResetButton])
            button.Get<PointerDownController>()!.Initialize(() =>
            {
                if (button.IsInteractable)
                    button.Click();
            });
        MenuButton.Clicked += OpenMenu;
        ShowPlace();
    }

    /// <summary>As soon as he may.</summary>
    public void OnRespawn()
    {
        if (FindAbove<DeathPromotionController>() is { } promotions)
            promotions.TryShowPromotion(this, (_, _) => Respawn());
        else
            Respawn();
    }

    public void OnResetToSpawnPoint()
    {
        QBGameControllerBase.LocalPlayer.ResetCheckpoint();
        ShowPlace();
        if (mode!.Value == SpawnRoleModeType.Hidden)
            Commands.SetToSpawnPoint();
        OnRespawn();
    }

    /// <summary>From there he goes on playing when he likes. Who was about to play isn't held up.</summary>
    public void OpenMenu()
    {
        if (wantsToPlay || isOver)
            return;
        isOver = true;
        if (mode!.Value == SpawnRoleModeType.Dead)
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
            // Straight from death into play: a ghost would come back without protection.
            Commands.EnterPlayingState();
            QBGameControllerBase.PlayModeUI?.InLobbyState = false;
        }
        else if (mode?.Value == SpawnRoleModeType.Dead)
            Commands.SpawnAsGhost();
    }

    protected override void OnDestroy() => mode?.OnChange -= OnModeChange;

    void OnModeChange(SpawnRoleModeType newMode)
    {
        if ((newMode & (SpawnRoleModeType.Dead | SpawnRoleModeType.Hidden)) != 0)
            return;
        isOver = true;
        FindAbove<IUIStack>()?.Close(Object);
    }

    void Respawn()
    {
        if (isOver)
            return;
        (wantsToPlay, wait) = (true, MathF.Min(wait, leastWait));
        RespawnButton.Interactable = ResetButton.Interactable = MenuButton.Interactable = false;
        Commands.SetRespawnWhenPossible();
    }

    void ShowPlace()
    {
        bool hasCheckpoint = QBGameControllerBase.LocalPlayer.GetCheckpoint() is not null;
        RestartText.Value = hasCheckpoint ? TM._("Respawning at checkpoint...") : TM._("Respawning at start...");
        ResetButton.Object.SetActive(hasCheckpoint);
    }
}
