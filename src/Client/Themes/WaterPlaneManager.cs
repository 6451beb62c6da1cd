namespace Pavuro.Client.Themes;

/// <summary>
/// The world's water: its height, its appearance from above and below, and the sound under water. Active while the world has a
/// <see cref="QBWaterPlane"/>.
/// </summary>
public sealed class WaterPlaneManager : Component
{
    /// <summary>From the feet to the top of the head, in meters.</summary>
    const float AvatarHeight = 2.1f;

    /// <summary>The distance to the corners of the near clipping plane, relative to that of its center.</summary>
    const float CornerShare = 1.6f;

    QBWaterPlane? waterPlaneLogicCube;
    LowPassFilter? lowPass;
    ReverbFilter? reverb;
    bool isActive, isUnderWater;
    Camera? eye;
    Vector3 eyePosition;

    // The following properties are set by the template. All may be missing if only the water level matters.

    public WaterSurface? Surface { get; set; }

    /// <summary>Directly in front of the camera while it is under water.</summary>
    public MeshRenderer? UnderwaterCameraPlane { get; set; }

    public SplashController Splash { get; set; } = null!;

    /// <summary>Whether the world has water.</summary>
    public bool IsActive
    {
        get => isActive;
        set
        {
            isActive = value;
            Surface.OrNull()?.Object.ActiveSelf = value;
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
        get => Surface.OrNull()?.Material.GetColor("_RefrColor") ?? Color.White;
        set
        {
            UnderwaterCameraPlane.OrNull()?.Material.SetColor("_Color", value);
            Surface.OrNull()?.Material.SetColor("_RefrColor", value);
            Atmosphere.WaterColor = new(value.R * 0.45f, value.G * 0.62f, value.B * 0.72f);
        }
    }

    public Color HorizonColor
    {
        get => Surface.OrNull()?.Material.GetColor("_HorizonColor") ?? Color.White;
        set => Surface.OrNull()?.Material.SetColor("_HorizonColor", value);
    }

    /// <summary>The camera that renders the water.</summary>
    Camera? Eye
    {
        set
        {
            if (eye == value)
                return;
            eye.OrNull()?.BeforeCull -= BeginPicture;
            eye.OrNull()?.AfterRender -= EndPicture;
            eye = value;
            eye.OrNull()?.BeforeCull += BeginPicture;
            eye.OrNull()?.AfterRender += EndPicture;
        }
    }

    /// <summary>The fraction of an avatar that is under water, from 0 to 1. The position is that of its feet.</summary>
    /// <param name="size">The size of the avatar; 1 is normal.</param>
    public float ComputeAvatarWaterProximity(Vector3 position, float size = 1) =>
        IsActive ? Math.Clamp((WaterLevel - position.Y) / (AvatarHeight * size), 0, 1) : 0;

    public float GetHeightAboveWaterLevel(float height) => height - WaterLevel;

    public float GetHeightAboveWaterLevel(Vector3 position) => GetHeightAboveWaterLevel(position.Y);

    /// <summary>Sets the water to the height of this plane.</summary>
    public void AddWaterPlaneLogicCube(QBWaterPlane plane)
    {
        if (waterPlaneLogicCube is not null)
            Log.Error("Added water plane to manager twice.");
        waterPlaneLogicCube = plane;
        WaterLevel = plane.WorldPosition.Y;
        IsActive = true;
    }

    /// <summary>Does nothing if another plane has already replaced it.</summary>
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

    /// <summary>Runs after the camera has moved.</summary>
    protected override void LateUpdate()
    {
        if (!IsActive || Camera.Main is not { } camera)
            return;
        Eye = camera;
        if (waterPlaneLogicCube is not null)
            WaterLevel = waterPlaneLogicCube.WorldPosition.Y;
        Atmosphere.WaterLevel = WaterLevel;
        HorizonColor = Atmosphere.FogColor;
        Splash.OrNull()?.CleanUpInactiveObjectIDs();
        Surface.OrNull()?.Transform.Position = camera.Transform.Position with { Y = WaterLevel };
        // The camera only counts as under water, or above it, when it has completely passed the surface.
        float border = Border(camera);
        SetUnderWater(camera.Transform.Position.Y < WaterLevel + (isUnderWater ? border : -border));
    }

    /// <summary>
    /// Within this distance of the surface, the near clipping plane would cut through it, and both sides would be visible.
    /// </summary>
    static float Border(Camera camera) => camera.Near * CornerShare;

    /// <summary>Keeps the camera on its side of the surface while rendering.</summary>
    void BeginPicture(Camera camera)
    {
        eyePosition = camera.Transform.Position;
        float height = eyePosition.Y - WaterLevel, border = Border(camera);
        if (MathF.Abs(height) < border)
            camera.Transform.Position = eyePosition with { Y = WaterLevel + (isUnderWater ? -border : border) };
        PlacePane(camera);
        Surface.OrNull()?.DrawMirror(camera);
    }

    void EndPicture(Camera camera) => camera.Transform.Position = eyePosition;

    void SetQuality(int level) => Surface.OrNull()?.Mode = level == QBQualitySettings.QualityHD ? 1 : 0;

    void SetUnderWater(bool underWater)
    {
        if (isUnderWater == underWater)
            return;
        isUnderWater = underWater;
        UnderwaterCameraPlane.OrNull()?.Enabled = underWater;
        if (underWater && Camera.Main?.Object is { } ears)
        {
            lowPass = ears.GetOrAdd<LowPassFilter>();
            reverb = ears.GetOrAdd<ReverbFilter>();
        }
        lowPass.OrNull()?.Enabled = underWater;
        reverb.OrNull()?.Enabled = underWater && QBQualitySettings.CurrentLevel == QBQualitySettings.QualityHD;
    }

    void PlacePane(Camera camera)
    {
        if (!isUnderWater || UnderwaterCameraPlane.OrNull() is not { } pane)
            return;
        var place = camera.Transform;
        pane.Transform.SetPose(place.Position + place.Forward * (camera.Near + 0.01f), place.Rotation * Rotations.FromAngles(-90, 0, 0));
        pane.Material.SetFloat("_WaterY", WaterLevel);
    }
}
