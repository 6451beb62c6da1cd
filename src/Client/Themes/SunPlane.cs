namespace Pavuro.Client.Themes;

/// <summary>Lets the camera on whose object it lies see a plate where the light comes from, such as a sun with a face.</summary>
public sealed class SunPlane : Component
{
    const float Distance = 30;

    Camera? mainCamera;

    // The scene fills these in.

    public Light? MainLight { get; set; }

    /// <summary>Its upper side is seen.</summary>
    public required SceneObject Plane { get; set; }

    protected override void Start()
    {
        mainCamera = Camera.Main;
        Get<Camera>()!.BeforeCull += Place;
    }

    protected override void OnDestroy() => Get<Camera>().OrNone()?.BeforeCull -= Place;

    void Place(Camera camera)
    {
        if (!Enabled || Plane.IsGone || MainLight.OrNone() is not { } light || mainCamera.OrNone() is not { } main)
            return;
        var plate = Plane.Transform;
        plate.Position = main.Transform.Position - Distance * light.Transform.Forward;
        plate.LookAt(main.Transform.Position);
        plate.Rotate(Vector3.UnitX, 90);
    }
}
