namespace Pavuro.Client.Themes;

/// <summary>
/// The world's water: how high it stands, how it looks from above and from below, and what it sounds like down there. It is there
/// while the world has a <see cref="QBWaterPlane"/>.
/// </summary>
public sealed class WaterPlaneManager : Component
{
    /// <summary>From the feet to the top of the head.</summary>
    const float avatarHeight = 2.1f;

    QBWaterPlane? waterPlaneLogicCube;
    LowPassFilter? lowPass;
    ReverbFilter? reverb;
    bool isActive, isUnderWater;

    // The template fills in what follows. Where only the level matters, all of it may be missing.

    public WaterSurface? Surface { get; set; }

    /// <summary>Right before the eye while that is in the water.</summary>
    public MeshRenderer? UnderwaterCameraPlane { get; set; }

    public SplashController Splash { get; set; } = null!;

    /// <summary>Whether the world has water.</summary>
    public bool IsActive
    {
        get => isActive;
        set
        {
            isActive = value;
            Surface.OrNone()?.Object.ActiveSelf = value;
            if (!value)
                SetUnderWater(false);
            Atmosphere.WaterLevel = value ? WaterLevel : null;
        }
    }

    public float WaterLevel
    {
        get => Transform.Position.Y;
        set => Transform.Position = Transform.Position with { Y = value };
    }

    public Color WaterColor
    {
        get => Surface.OrNone()?.Material.GetColor("_RefrColor") ?? Color.White;
        set
        {
            UnderwaterCameraPlane.OrNone()?.Material.SetColor("_Color", value);
            Surface.OrNone()?.Material.SetColor("_RefrColor", value);
            Atmosphere.WaterColor = new(value.R * 0.45f, value.G * 0.62f, value.B * 0.72f);
        }
    }

    public Color HorizonColor
    {
        get => Surface.OrNone()?.Material.GetColor("_HorizonColor") ?? Color.White;
        set => Surface.OrNone()?.Material.SetColor("_HorizonColor", value);
    }

    /// <summary>How much of an avatar is under water, from 0 to 1, if its feet are there.</summary>
    public float ComputeAvatarWaterProximity(Vector3 position) =>
        IsActive ? Math.Clamp((WaterLevel - position.Y) / avatarHeight, 0, 1) : 0;

    public float GetHeightAboveWaterLevel(float height) => height - WaterLevel;

    public float GetHeightAboveWaterLevel(Vector3 position) => GetHeightAboveWaterLevel(position.Y);

    /// <summary>The water stands as high as this plane.</summary>
    public void AddWaterPlaneLogicCube(QBWaterPlane plane)
    {
        if (waterPlaneLogicCube is not null)
            Log.Error("Added water plane to manager twice.");
        waterPlaneLogicCube = plane;
        WaterLevel = plane.WorldPosition.Y;
        IsActive = true;
    }

    /// <summary>One that another has replaced already doesn't count.</summary>
    public void RemoveWaterPlaneLogicCube(QBWaterPlane plane)
    {
        if (waterPlaneLogicCube != plane)
            return;
        waterPlaneLogicCube = null;
        IsActive = false;
    }

    protected override void OnEnable()
    {
        IsActive = isActive;
        QBQualitySettings.onQualityLevelChanged += SetQuality;
        SetQuality(QBQualitySettings.CurrentLevel);
    }

    protected override void OnDisable()
    {
        QBQualitySettings.onQualityLevelChanged -= SetQuality;
        Atmosphere.WaterLevel = null;
    }

    /// <summary>After the camera has moved.</summary>
    protected override void LateUpdate()
    {
        if (!IsActive || Camera.Main is not { } eye)
            return;
        if (waterPlaneLogicCube is not null)
            WaterLevel = waterPlaneLogicCube.WorldPosition.Y;
        Atmosphere.WaterLevel = WaterLevel;
        HorizonColor = Atmosphere.FogColor;
        Splash.OrNone()?.CleanUpInactiveObjectIDs();
        if (Surface != null)
        {
            Surface.Eye = eye;
            Surface.Transform.Position = eye.Transform.Position with { Y = WaterLevel };
        }
        SetUnderWater(eye.Transform.Position.Y < WaterLevel);
        ShowPane(eye);
    }

    void SetQuality(int level) => Surface.OrNone()?.Mode = level == QBQualitySettings.QualityHD ? 1 : 0;

    void SetUnderWater(bool underWater)
    {
        if (isUnderWater == underWater)
            return;
        isUnderWater = underWater;
        if (underWater && Camera.Main?.Object is { } ears)
        {
            lowPass = ears.GetOrAdd<LowPassFilter>();
            reverb = ears.GetOrAdd<ReverbFilter>();
        }
        lowPass.OrNone()?.Enabled = underWater;
        reverb.OrNone()?.Enabled = underWater && QBQualitySettings.CurrentLevel == QBQualitySettings.QualityHD;
    }

    /// <summary>Half in the water, the eye sees the waterline.</summary>
    void ShowPane(Camera eye)
    {
        if (UnderwaterCameraPlane.OrNone() is not { } pane)
            return;
        float distance = eye.Near + 0.01f;
        pane.Enabled = eye.Transform.Position.Y < WaterLevel + distance;
        if (!pane.Enabled)
            return;
        pane.Transform.SetPose(eye.Transform.Position + eye.Transform.Forward * distance, eye.Transform.Rotation * Rotations.FromAngles(-90, 0, 0));
        pane.Material.SetFloat("_WaterY", WaterLevel);
    }
}
