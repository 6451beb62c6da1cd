using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>
/// Explains a part of the HUD for a few seconds, starting when the player looks around. If it was interrupted, it returns for at least half
/// of that time.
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

/// <summary>Explains the player's health as soon as it decreases.</summary>
public sealed class FirstTimeActivatablePointerHealth : FirstTimeActivatablePointerGameMeters
{
    public override bool CanShow => (IsVisible || QBGameControllerBase.LocalPlayerOrNull?.SpawnRoleDataMediator is { } player
        && player.Health.Value < player.MaxHealth.Value) && base.CanShow;
}

/// <summary>Explains how to win, at the first of the given objects that is visible.</summary>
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
            if (condition.OrNull() is { IsActive: true })
                return condition;
        return null;
    }
}

/// <summary>Appears in the lobby, if there are other players to meet.</summary>
public sealed class FirstTimeActivatablePointerPlayerList : FirstTimeActivatableGotItPointer
{
    public int PlayersRequiredForShowingPlayerList { get; set; }

    /// <summary>Guests have no friends.</summary>
    public override bool CanShow => QBGameControllerBase.PlayModeUI is { InLobbyState: true }
        && QBGameControllerBase.Game.QBPlayerContainer is var players && players.Count >= PlayersRequiredForShowingPlayerList
        && players.Values.Any(static player => !player.IsTourist) && base.CanShow;
}

/// <summary>Rewards players for their first visit to the lobby.</summary>
public sealed class FirstTimeActivatableRewardFirstLobby : FirstTimeActivatableSetEventOnShow
{
    protected override void OnShow()
    {
        base.OnShow();
        Log.Info($"{FirstTimeEvent}");
    }
}

/// <summary>Greets the player by name.</summary>
public sealed class FirstTimePlayModeWelcome : Component
{
    public required Text WelcomeText { get; set; }

    protected override void Start() =>
        WelcomeText.Value = TM._("Welcome:") + " " + QBGameControllerBase.LocalPlayer.Name;
}
