using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>
/// Shows damage to the local player's avatar with a red border, and the direction of the attacker with arrows around the screen center.
/// </summary>
public sealed class DamageIndicator : Component
{
    /// <summary>
    /// Damage at which the border starts at full opacity. A deadly fall does ten times as much, but isn't shown for longer.
    /// </summary>
    const float MaxShownDamage = 100;

    /// <summary>How much faster the border fades for dead players, so that they can see who killed them.</summary>
    const float DeadFadeFactor = 4;

    IndicatorArrow[] arrows = [];
    int lastArrow;
    float damageOverlayTimer = float.NegativeInfinity, initialAlpha;

    // Set by the template.

    /// <summary>Distance of the arrows from the screen center, in units.</summary>
    public float IndicationRadius { get; set; } = 35;

    /// <summary>Opacity of the border over the fraction of time left.</summary>
    public Curve Fade { get; set; } = Curve.Smooth((0, 0), (1, 1));

    /// <summary>In seconds.</summary>
    public float DurationPerPointOfDamage { get; set; } = 0.03f;

    /// <summary>Minimum duration in seconds, so that small hits and their direction are visible too.</summary>
    public float MinSeconds { get; set; }

    /// <inheritdoc cref="MinSeconds"/>
    public float MinArrowSeconds { get; set; }

    public int MaxNumberOfArrows { get; set; } = 3;

    public required Image DamageOverlay { get; set; }

    /// <summary>Copied for each arrow.</summary>
    public required DamageArrow DirectionArrowBase { get; set; }

    /// <summary>Loads the arrows' image if they have none.</summary>
    public StreamedSpriteToCallback? ArrowSpriteStream { get; set; }

    public void ShowDamage(float amount, QBPlayer? dealer, PlayerKilledByType cause)
    {
        if (amount <= 0)
            return;
        float seconds = MathF.Max(MinSeconds, DurationPerPointOfDamage * MathF.Min(amount, MaxShownDamage));
        if (dealer is not null && dealer != QBGameControllerBase.LocalPlayer && FindAvatar(dealer).OrNull() is { IsActive: true } attacker
            && FindAvatar(QBGameControllerBase.LocalPlayer).OrNull() is { } victim)
        {
            lastArrow = (lastArrow + 1) % arrows.Length;
            arrows[lastArrow].Show(attacker.Transform, victim.Transform, MathF.Max(MinArrowSeconds, seconds));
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
        // It covers the screen and isn't part of the camera that created it.
        Object.SetParent(null, keepWorldPose: false);
        initialAlpha = DamageOverlay.Color.A;
        arrows = new IndicatorArrow[MaxNumberOfArrows];
        for (int i = 0; i < arrows.Length; i++)
            arrows[i] = new(DirectionArrowBase.Object.Copy(DirectionArrowBase.Object.Parent).Get<DamageArrow>()!);
        DirectionArrowBase.Object.SetActive(false);
        ArrowSpriteStream.OrNull()?.onAssetSet += sprite => Array.ForEach(arrows, arrow => arrow.Arrow.Sprite = sprite);
        ResetIndicators();
    }

    protected override void Update()
    {
        bool isDead = QBGameControllerBase.LocalPlayerOrNull?.IsDead == true;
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
            DamageOverlay.Color.WithAlpha(Fade.Evaluate(damageOverlayTimer / (DurationPerPointOfDamage * MaxShownDamage)) * initialAlpha);
        damageOverlayTimer -= Time.Delta * (isDead ? DeadFadeFactor : 1);
    }

    static SceneObject? FindAvatar(QBPlayer player) => QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId)?.SceneObject;

    /// <summary>
    /// Points toward an attacker for a while. Up means ahead of the avatar as the player sees it, and down behind it, wherever the camera
    /// is.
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
            if (timer <= 0 || damageOrigin.Object.IsDestroyed || victim!.Object.IsDestroyed)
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

/// <summary>One of the arrows. Enabled and disabled together with its image.</summary>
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
