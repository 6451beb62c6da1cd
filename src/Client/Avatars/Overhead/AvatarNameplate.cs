namespace Pavuro.Client.Avatars;

/// <summary>The nameplate above an avatar: name, level, health, oxygen and shield.</summary>
public sealed class AvatarNameplate : Component
{
    /// <summary>Height in meters above the feet of an avatar without a hat.</summary>
    public const float Height = 2.3f;

    /// <summary>The bars are below the name, one below the other.</summary>
    const float BarWidth = 1, BarHeight = 0.09f, ThinHeight = 0.045f, HealthBottom = -0.16f, ShieldBottom = -0.235f, OxygenBottom = -0.3f,
        MaxShield = 100, MaxOxygen = 100;

    /// <summary>Half the height of the badge, by how much it grows while it changes, and the duration in seconds.</summary>
    const float BadgeSize = 0.2f, BadgeSwell = 0.7f, BadgeSeconds = 0.5f;

    static readonly Color back = new(0.05f, 0.07f, 0.1f, 0.7f), air = "#7CD0FF", shieldColor = new(25 / 255f, 25 / 255f, 112 / 255f),
        shieldBack = "#E4ECF8B0", gold = "#FFC23A";

    /// <summary>Indexes in <see cref="Billboard.Shapes"/>. Later shapes are drawn on top.</summary>
    enum Part
    {
        HealthBack, Health, OxygenBack, Oxygen, ShieldBack, Shield, FrameLeft, FrameRight, Phone, PhoneScreen, Count,
    }

    int level = -1;
    float changing = BadgeSeconds;
    float health = 1, maxHealth = 100, shownShield, shield, glide;

    /// <summary>The name and the bars.</summary>
    public required Billboard Label { get; set; }

    /// <summary>Marks friends and opponents, even from a distance.</summary>
    public required Billboard Icon { get; set; }

    /// <summary>The icon of the level.</summary>
    public required Billboard Badge { get; set; }

    public string Name { set => Label.Text = value; }

    public Color NameColor { set => Label.Color = value; }

    /// <summary>The icon changes while the badge is at its maximum size, except for the first level.</summary>
    public int Level
    {
        set
        {
            if (level == value)
                return;
            changing = level < 0 ? BadgeSeconds : 0;
            level = value;
            if (changing > 0)
                ShowBadge();
        }
    }

    /// <summary>Color of the health bar and the icon.</summary>
    public Color SideColor
    {
        get;
        set
        {
            field = value;
            Draw(Part.Health, HealthBottom, BarHeight, health, value);
            foreach (ref var shape in Icon.Shapes.AsSpan())
                shape.Color = value;
        }
    } = Color.White;

    public float MaxHealth
    {
        get => maxHealth;
        set
        {
            float points = Health;
            maxHealth = value;
            Health = points;
        }
    }

    public float Health
    {
        get => health * maxHealth;
        set
        {
            health = maxHealth > 0 ? Math.Clamp(value / maxHealth, 0, 1) : 0;
            Draw(Part.Health, HealthBottom, BarHeight, health, SideColor);
        }
    }

    /// <summary>Up to 100. Changes are animated within a second.</summary>
    public float Shield
    {
        get => shownShield;
        set => (shield, glide) = (value, 0);
    }

    /// <summary>Up to 100. The bar is hidden at 0.</summary>
    public float Oxygen
    {
        set => DrawThin(Part.OxygenBack, OxygenBottom, Math.Clamp(value / MaxOxygen, 0, 1), air, back);
    }

    /// <summary>Whether the player is a member and has a golden frame.</summary>
    public bool HasFrame
    {
        set
        {
            float edge = BarWidth / 2 + 0.05f;
            FindShapes()[(int)Part.FrameLeft] =
                value ? BillboardShape.Box(-edge, HealthBottom - 0.02f, -edge + 0.03f, HealthBottom + BarHeight + 0.02f, gold) : default;
            FindShapes()[(int)Part.FrameRight] =
                value ? BillboardShape.Box(edge - 0.03f, HealthBottom - 0.02f, edge, HealthBottom + BarHeight + 0.02f, gold) : default;
        }
    }

    /// <summary>Shows next to the bars that the player uses a phone.</summary>
    public void ShowMobileIcon()
    {
        const float Left = BarWidth / 2 + 0.13f, Width = 0.09f, Edge = 0.015f, Bottom = HealthBottom - 0.04f, Top = Bottom + 0.17f;
        FindShapes()[(int)Part.Phone] = BillboardShape.Box(Left, Bottom, Left + Width, Top, Color.White);
        FindShapes()[(int)Part.PhoneScreen] = BillboardShape.Box(Left + Edge, Bottom + 2 * Edge, Left + Width - Edge, Top - Edge, back);
    }

    /// <summary>Height of the hat in meters, by which the nameplate is raised.</summary>
    public float HatHeight { set => Transform.LocalPosition = new(0, Height + value, 0); }

    public void SetVisible(bool isVisible) => Object.SetActive(isVisible);

    protected override void Update()
    {
        GlideShield();
        if (changing < BadgeSeconds)
            ChangeBadge();
    }

    void GlideShield()
    {
        if (shownShield == shield)
            return;
        glide += Time.Delta;
        shownShield = glide >= 1 ? shield : Numbers.Lerp(shownShield, shield, glide);
        DrawThin(Part.ShieldBack, ShieldBottom, Math.Clamp(shownShield / MaxShield, 0, 1), shieldColor, shieldBack);
    }

    void ChangeBadge()
    {
        const float Middle = BadgeSeconds / 2;
        bool wasBefore = changing < Middle;
        changing = MathF.Min(BadgeSeconds, changing + Time.Delta);
        if (wasBefore && changing >= Middle)
            ShowBadge();
        else
            SizeBadge();
    }

    void ShowBadge()
    {
        Badge.SharedMaterial = SessionState.Get<Badges>().Of(level);
        SizeBadge();
    }

    void SizeBadge()
    {
        if (Badge.Shapes.Length == 0)
            Badge.Shapes = new BillboardShape[1];
        float size = BadgeSize * (1 + BadgeSwell * MathF.Sin(changing / BadgeSeconds * MathF.PI));
        Badge.Shapes[0] = BillboardShape.Box(-size, -size, size, size, Color.White);
    }

    /// <summary>Creates the shapes on demand, because values can be set before the plate is first shown.</summary>
    BillboardShape[] FindShapes()
    {
        if (Label.Shapes.Length == 0)
        {
            Label.Shapes = new BillboardShape[(int)Part.Count];
            Label.Shapes[(int)Part.HealthBack] = BillboardShape.Box(-BarWidth / 2 - 0.02f, HealthBottom - 0.02f, BarWidth / 2 + 0.02f,
                HealthBottom + BarHeight + 0.02f, back);
        }
        return Label.Shapes;
    }

    void DrawThin(Part part, float bottom, float fill, Color color, Color behind)
    {
        Draw(part, bottom, ThinHeight, fill > 0 ? 1 : 0, behind);
        Draw(part + 1, bottom, ThinHeight, fill, color);
    }

    void Draw(Part part, float bottom, float height, float fill, Color color) =>
        FindShapes()[(int)part] = BillboardShape.Box(-BarWidth / 2, bottom, BarWidth * (fill - 0.5f), bottom + height, color);

    /// <summary>Creates one material per level, which all players share.</summary>
    sealed class Badges
    {
        /// <summary>Higher levels use the badge of this one.</summary>
        const int MaxLevel = 60;

        readonly Dictionary<int, Material> materials = [];

        public Material Of(int level)
        {
            level = Math.Clamp(level, 0, MaxLevel);
            if (materials.GetValueOrDefault(level).OrNull() is { } known)
                return known;
            return materials[level] = new("Particle") { Name = "Badge", MainTexture = Assets.Texture($"badges/level-{level}") };
        }
    }
}
