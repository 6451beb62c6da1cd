namespace Pavuro.Client.Themes;

/// <summary>
/// The world's water: how high it stands, how it looks from above and from below, and what it sounds like down there. It is there
/// while the world has a <see cref="QBWaterPlane"/>.
/// </summary>
public sealed class WaterPlaneManager : Component
{
    /// <summary>From the feet to the top of the head.</summary>
    const float AvatarHeight = 2.1f;

    /// <summary>So many times farther than the nearest things are the corners of the picture.</summary>
    const float CornerShare = 1.6f;

    QBWaterPlane? waterPlaneLogicCube;
    LowPassFilter? lowPass;
    ReverbFilter? reverb;
    bool isActive, isUnderWater;
    Camera? eye;
    Vector3 eyePosition;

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
            {
                SetUnderWater(false);
                Eye = null;
            }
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

    /// <summary>What sees the water.</summary>
    Camera? Eye
    {
        set
        {
            if (eye == value)
                return;
            eye.OrNone()?.BeforeCull -= BeginPicture;
            eye.OrNone()?.AfterRender -= EndPicture;
            eye = value;
            eye.OrNone()?.BeforeCull += BeginPicture;
            eye.OrNone()?.AfterRender += EndPicture;
        }
    }

    /// <summary>How much of an avatar is under water, from 0 to 1, if its feet are there.</summary>
    public float ComputeAvatarWaterProximity(Vector3 position) =>
        IsActive ? Math.Clamp((WaterLevel - position.Y) / AvatarHeight, 0, 1) : 0;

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
        Eye = null;
    }

    /// <summary>After the camera has moved.</summary>
    protected override void LateUpdate()
    {
        if (!IsActive || Camera.Main is not { } camera)
            return;
        Eye = camera;
        if (waterPlaneLogicCube is not null)
            WaterLevel = waterPlaneLogicCube.WorldPosition.Y;
        Atmosphere.WaterLevel = WaterLevel;
        HorizonColor = Atmosphere.FogColor;
        Splash.OrNone()?.CleanUpInactiveObjectIDs();
        Surface.OrNone()?.Transform.Position = camera.Transform.Position with { Y = WaterLevel };
        // It counts as where it was until it is wholly on the other side.
        float border = Border(camera);
        SetUnderWater(camera.Transform.Position.Y < WaterLevel + (isUnderWater ? border : -border));
    }

    /// <summary>Within so many metres of the surface the picture would show both worlds, one cut off by the other.</summary>
    static float Border(Camera camera) => camera.Near * CornerShare;

    /// <summary>The eye keeps to its side of the surface.</summary>
    void BeginPicture(Camera camera)
    {
        eyePosition = camera.Transform.Position;
        float height = eyePosition.Y - WaterLevel, border = Border(camera);
        if (MathF.Abs(height) < border)
            camera.Transform.Position = eyePosition with { Y = WaterLevel + (isUnderWater ? -border : border) };
        ShowPane(camera);
        Surface.OrNone()?.DrawMirror(camera);
    }

    void EndPicture(Camera camera) => camera.Transform.Position = eyePosition;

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

    void ShowPane(Camera camera)
    {
        if (UnderwaterCameraPlane.OrNone() is not { } pane)
            return;
        pane.Enabled = isUnderWater;
        if (!isUnderWater)
            return;
        var place = camera.Transform;
        pane.Transform.SetPose(place.Position + place.Forward * (camera.Near + 0.01f), place.Rotation * Rotations.FromAngles(-90, 0, 0));
        pane.Material.SetFloat("_WaterY", WaterLevel);
    }
}
