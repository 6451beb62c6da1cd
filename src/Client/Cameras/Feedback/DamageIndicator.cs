using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>Shows the player that his avatar is hurt, by a red rim, and from where, by arrows around the middle of the picture.</summary>
public sealed class DamageIndicator : Component
{
    /// <summary>The rim begins at its strongest for this hit. A deadly fall is ten times as strong, but isn't seen longer.</summary>
    const float StrongestHit = 100;

    /// <summary>The dead don't care any more, and want to see who killed them.</summary>
    const float FadeOfTheDead = 4;

    IndicatorArrow[] arrows = [];
    int lastArrow;
    float damageOverlayTimer = float.NegativeInfinity, initialAlpha;

    // The template fills these in.

    /// <summary>Of the arrows, in units.</summary>
    public float IndicationRadius { get; set; } = 35;

    /// <summary>How much of the rim is seen, over the share of the time that is left.</summary>
    public Curve Fade { get; set; } = Curve.Smooth((0, 0), (1, 1));

    /// <summary>Seconds.</summary>
    public float DurationPerPointOfDamage { get; set; } = 0.03f;

    /// <summary>Also small hits are seen for so many seconds, and where they came from.</summary>
    public float LeastSeconds { get; set; }

    /// <inheritdoc cref="LeastSeconds"/>
    public float LeastArrowSeconds { get; set; }

    public int MaxNumberOfArrows { get; set; } = 3;

    public required Image DamageOverlay { get; set; }

    /// <summary>Copied for each arrow.</summary>
    public required DamageArrow DirectionArrowBase { get; set; }

    /// <summary>Brings the arrows' picture, if they haven't one of their own.</summary>
    public StreamedSpriteToCallback? ArrowSpriteStream { get; set; }

    public void ShowDamage(float amount, QBPlayer? dealer, PlayerKilledByType cause)
    {
        if (amount <= 0)
            return;
        float seconds = MathF.Max(LeastSeconds, DurationPerPointOfDamage * MathF.Min(amount, StrongestHit));
        if (dealer is not null && dealer != QBGameControllerBase.LocalPlayer && FindAvatar(dealer).OrNone() is { IsActive: true } attacker
            && FindAvatar(QBGameControllerBase.LocalPlayer).OrNone() is { } victim)
        {
            lastArrow = (lastArrow + 1) % arrows.Length;
            arrows[lastArrow].Show(attacker.Transform, victim.Transform, MathF.Max(LeastArrowSeconds, seconds));
        }
        if (cause == PlayerKilledByType.Environmental)
            return;
        damageOverlayTimer = MathF.Max(damageOverlayTimer, seconds);
        DamageOverlay.Enabled = true;
    }

    public void ResetIndicators()
    {
        DamageOverlay.Enabled = false;
        damageOverlayTimer = float.NegativeInfinity;
        foreach (var arrow in arrows)
            arrow.Hide();
    }

    protected override void OnCreate()
    {
        // It lies on the screen, not before the camera that brings it.
        Object.SetParent(null, keepWorldPose: false);
        initialAlpha = DamageOverlay.Color.A;
        arrows = new IndicatorArrow[MaxNumberOfArrows];
        for (int i = 0; i < arrows.Length; i++)
            arrows[i] = new(DirectionArrowBase.Object.Copy(DirectionArrowBase.Object.Parent).Get<DamageArrow>()!);
        DirectionArrowBase.Object.SetActive(false);
        ArrowSpriteStream.OrNone()?.onAssetSet += sprite => Array.ForEach(arrows, arrow => arrow.Arrow.Sprite = sprite);
        ResetIndicators();
    }

    protected override void Update()
    {
        bool isDead =
            QBGameControllerBase.LocalPlayerOrNone?.SpawnRoleDataMediator.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Dead) == true;
        foreach (var arrow in arrows)
            if (isDead)
                arrow.Hide();
            else
                arrow.Update(IndicationRadius);
        if (damageOverlayTimer <= 0)
        {
            DamageOverlay.Enabled = false;
            return;
        }
        DamageOverlay.Color =
            DamageOverlay.Color.WithAlpha(Fade.Evaluate(damageOverlayTimer / (DurationPerPointOfDamage * StrongestHit)) * initialAlpha);
        damageOverlayTimer -= Time.Delta * (isDead ? FadeOfTheDead : 1);
    }

    static SceneObject? FindAvatar(QBPlayer player) => QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId)?.SceneObject;

    /// <summary>
    /// Points towards an attacker for a while: up is ahead of the avatar as the player sees it, down is behind it, wherever the camera is.
    /// </summary>
    sealed class IndicatorArrow(DamageArrow arrow)
    {
        Transform? damageOrigin, victim;
        float timer;

        internal DamageArrow Arrow => arrow;

        internal void Show(Transform origin, Transform victim, float seconds)
        {
            (damageOrigin, this.victim, timer) = (origin, victim, seconds);
            arrow.Enabled = true;
        }

        internal void Hide()
        {
            damageOrigin = null;
            arrow.Enabled = false;
        }

        internal void Update(float radius)
        {
            if (damageOrigin is null)
                return;
            timer -= Time.Delta;
            if (timer <= 0 || damageOrigin.Object.IsGone || victim!.Object.IsGone)
            {
                Hide();
                return;
            }
            var (way, right) = (damageOrigin.Position - victim.Position, MainCameraManager.Instance.Transform.Right);
            var ahead = Vector3.Cross(right, Vector3.UnitY);
            var direction = Vectors.Normalize(new Vector3(Vector3.Dot(way, right), Vector3.Dot(way, ahead), 0));
            if (direction == Vector3.Zero)
                direction = Vector3.UnitY;
            arrow.Rect.Transform.LocalRotation = Rotations.Look(Vector3.UnitZ, direction);
            arrow.Rect.AnchoredPosition = new Vector2(direction.X, direction.Y) * radius;
        }
    }
}

/// <summary>One of the arrows; switched on and off with its picture.</summary>
public sealed class DamageArrow : Component
{
    public required Image Image { get; set; }

    public Sprite Sprite
    {
        set => Image.Sprite = value;
    }

    protected override void OnEnable() => Image.Enabled = true;

    protected override void OnDisable() => Image.Enabled = false;
}
