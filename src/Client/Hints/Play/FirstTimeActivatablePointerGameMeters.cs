using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>
/// Speaks of something on the display for some seconds, which begin when the player looks around. If it has to give way, it comes back
/// for half of them at least.
/// </summary>
public class FirstTimeActivatablePointerGameMeters : FirstTimeActivatablePointer
{
    float currentTime;
    bool isUpdating;

    public float VisibleDuration { get; set; }

    protected override void OnHide()
    {
        base.OnHide();
        currentTime = MathF.Min(currentTime, VisibleDuration / 2);
    }

    protected override void Update()
    {
        if (!IsVisible || !(isUpdating |= PointerMotion.IsThere))
            return;
        currentTime += Time.Delta;
        if (currentTime >= VisibleDuration)
            Complete();
    }
}

/// <summary>Speaks of the player's health as soon as there is less of it.</summary>
public sealed class FirstTimeActivatablePointerHealth : FirstTimeActivatablePointerGameMeters
{
    public override bool CanShow => (IsVisible || QBGameControllerBase.LocalPlayerOrNone?.SpawnRoleDataMediator is { } player
        && player.Health.Value < player.MaxHealth.Value) && base.CanShow;
}

/// <summary>Says by what the game is won, at the first of these that there is.</summary>
public sealed class FirstTimeActivatablePointerObjectives : FirstTimeActivatablePointerGameMeters
{
    public List<SceneObject> WinningConditionTransforms { get; set; } = [];

    protected override void OnShow()
    {
        base.OnShow();
        var type = FindTarget()!.Get<GameMeterCount>()?.Type;
        var goal = WinningConditionControl.All.FirstOrDefault(condition => WinningConditionControl.TypeOf(condition) == type)
            ?? WinningConditionControl.PrioritizedCondition;
        if (goal is not null)
            Shown!.GetBelow<HintText>()!.Write(GoalLine.Describe(goal));
    }

    protected override SceneObject? FindTarget()
    {
        foreach (var condition in WinningConditionTransforms)
            if (condition.OrNone() is { IsActive: true })
                return condition;
        return null;
    }
}

/// <summary>Comes between times, when there is somebody to be met.</summary>
public sealed class FirstTimeActivatablePointerPlayerList : FirstTimeActivatableGotItPointer
{
    public int PlayersRequiredForShowingPlayerList { get; set; }

    /// <summary>Guests have no friends.</summary>
    public override bool CanShow => QBGameControllerBase.PlayModeUI is { InLobbyState: true }
        && QBGameControllerBase.Game.QBPlayerContainer is var players && players.Count >= PlayersRequiredForShowingPlayerList
        && players.Values.Any(static player => !player.IsTourist) && base.CanShow;
}

/// <summary>Coming here for the first time is worth something.</summary>
public sealed class FirstTimeActivatableRewardFirstLobby : FirstTimeActivatableSetEventOnShow
{
    protected override void OnShow()
    {
        base.OnShow();
        Log.Info($"{FirstTimeEvent}");
    }
}

/// <summary>Greets the player by his name.</summary>
public sealed class FirstTimePlayModeWelcome : Component
{
    public required Text WelcomeText { get; set; }

    protected override void Start() =>
        WelcomeText.Value = TM._("Welcome:") + " " + QBGameControllerBase.LocalPlayer.Name;
}
