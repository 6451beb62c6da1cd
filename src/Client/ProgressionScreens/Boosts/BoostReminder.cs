using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>
/// Shows each new boost to the player, and all active ones again when their avatar respawns. They rise over the world one after another.
/// </summary>
public sealed class BoostReminder : Component
{
    readonly Queue<BoostType> waiting = [];
    readonly HashSet<BoostType> known = [];
    SpawnRoleVariable<SpawnRoleModeType>? mode;
    SpawnRoleModeType previousMode;
    BoostController? boosts;
    float nextAt;

    /// <summary>Has a <see cref="RisingBoost"/>.</summary>
    public required SceneObject Template { get; set; }

    /// <summary>The seconds between two boosts.</summary>
    public float Interval { get; set; } = 0.7f;

    /// <summary>Shows all active boosts again, from the first.</summary>
    public void OnAvatarSpawn()
    {
        waiting.Clear();
        foreach (var boost in boosts!.GetAllBoosts().Where(boost => boosts.IsBoostActive(boost.Type)))
            waiting.Enqueue(boost.Type);
    }

    protected override void OnCreate()
    {
        boosts = QBGameControllerBase.LocalPlayer.BoostController;
        mode = QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode;
        previousMode = mode.Value;
        mode.OnChange += OnModeChange;
        boosts.BoostCountChanged += OnBoostCountChanged;
    }

    protected override void OnDestroy()
    {
        mode?.OnChange -= OnModeChange;
        boosts?.BoostCountChanged -= OnBoostCountChanged;
    }

    protected override void Update()
    {
        if (Time.Now < nextAt || !waiting.TryDequeue(out var type) || !boosts!.IsBoostActive(type))
            return;
        nextAt = Time.Now + Interval;
        Template.Copy(Object).Get<RisingBoost>()!.Begin(type);
    }

    void OnModeChange(SpawnRoleModeType newMode)
    {
        if (newMode == SpawnRoleModeType.Playing && previousMode is SpawnRoleModeType.Dead or SpawnRoleModeType.Hidden)
            OnAvatarSpawn();
        previousMode = newMode;
    }

    void OnBoostCountChanged()
    {
        foreach (var boost in boosts!.GetAllBoosts())
            if (!boosts.IsBoostActive(boost.Type))
                known.Remove(boost.Type);
            else if (known.Add(boost.Type))
                waiting.Enqueue(boost.Type);
    }
}

/// <summary>Pops up with a glow around it, stays for a moment, then rises and fades out.</summary>
public sealed class RisingBoost : Component
{
    const int BubbleCount = 16;

    float started;

    public required BoostPicture Picture { get; set; }

    public required Graphic Light { get; set; }

    public required InterfaceParticles Bubbles { get; set; }

    /// <summary>The color of the glow for each kind.</summary>
    public Dictionary<BoostType, Color> Colors { get; set; } = [];

    public required CanvasGroup Group { get; set; }

    public float ShowingSeconds { get; set; } = 0.6f;

    public float FadingSeconds { get; set; } = 0.3f;

    /// <summary>The distance that it rises.</summary>
    public float Rise { get; set; } = 60;

    /// <summary>By seconds.</summary>
    public Curve Size { get; set; } = Curve.Smooth((0, 0.3f), (0.12f, 1.25f), (0.24f, 0.95f), (0.34f, 1));

    public void Begin(BoostType type)
    {
        started = Time.Now;
        Picture.Show(type);
        Light.Color = Colors[type];
        Bubbles.Colors = [Colors[type], Color.White];
        Bubbles.Burst(BubbleCount);
        Update();
    }

    protected override void Update()
    {
        float age = Time.Now - started, size = Size.Evaluate(age), gone = Math.Clamp((age - ShowingSeconds) / FadingSeconds, 0, 1);
        Picture.Transform.LocalScale = new(size, size, 1);
        Light.Transform.LocalRotation = Rotations.FromAngles(0, 0, age * 40);
        Light.Color = Light.Color.WithAlpha(MathF.Max(0, 1 - age / (ShowingSeconds + FadingSeconds)));
        Group.Alpha = 1 - gone;
        Rect.AnchoredPosition = new(0, gone * Rise);
        if (gone >= 1)
            Object.Destroy();
    }
}
