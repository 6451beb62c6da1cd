using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.RoleScreens;

/// <summary>
/// Shows a class that the player has just unlocked, permanently or until they respawn. Clicking it starts to play as this class.
/// </summary>
public sealed class SpawnRoleUnlockedPopupController : Component
{
    SpawnRole role = null!;
    QBTeam team;
    bool isLent;
    float bounceEffectStartTime;

    /// <summary>Has the color of the team.</summary>
    public required Graphic Background { get; set; }

    public required Text TitleText { get; set; }

    /// <summary>Bounces when it appears.</summary>
    public required SceneObject Content { get; set; }

    public required SpawnRolePreviewer Previewer { get; set; }

    public required SpawnRoleSwitch Switch { get; set; }

    /// <summary>In seconds.</summary>
    public float BounceEffectDuration { get; set; } = 0.6f;

    /// <summary>The size by progress, from 0 to 1.</summary>
    public Curve BounceEffect { get; set; } = Curve.Smooth((0, 0.3f), (0.45f, 1.12f), (0.7f, 0.96f), (1, 1));

    /// <param name="isLent">Whether the player only has it until they respawn.</param>
    public void Initialize(SpawnRole role, QBTeam team, bool isLent)
    {
        (this.role, this.team, this.isLent) = (role, team, isLent);
        if (isLent)
            Object.Add(new TierTrialWindow { Tier = role.Tier });
        StartEffect();
        Previewer.Show(role.Avatar, role.Colors);
        Previewer.StartActiveAnimation();
        Background.Color = QBGameControllerBase.Game.TeamManager.TeamCount > 1
            ? Styles.GetTeamColor(team, dark: false)
            : Styles.GetColor(ColorStyle.OffGray);
        TitleText.Value = isLent ? TM._("NEW CLASS IS NOW UNLOCKED UNTIL THE NEXT TIME YOU RESPAWN. ENJOY!") : TM._("NEW CLASS UNLOCKED!");
    }

    public void OnPressedPlay() => Switch.Take(role, team);

    /// <summary>Shows everything else that the tier has unlocked.</summary>
    public void SeeTierReward() => FindAbove<ITierOffers>()?.ShowReward(role.Tier, isLent);

    public void StartEffect() => bounceEffectStartTime = Time.Now;

    protected override void Update()
    {
        float size = BounceEffect.Evaluate(MathF.Min(1, (Time.Now - bounceEffectStartTime) / BounceEffectDuration));
        Content.Transform.LocalScale = new(size, size, 1);
    }
}
