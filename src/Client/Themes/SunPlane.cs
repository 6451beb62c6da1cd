namespace Pavuro.Client.Themes;

/// <summary>Shows its camera a plane in the direction of the light, such as a sun with a face.</summary>
public sealed class SunPlane : Component
{
    const float Distance = 30;

    Camera? mainCamera;

    // Set by the scene.

    public Light? MainLight { get; set; }

    /// <summary>Its upper side is visible.</summary>
    public required SceneObject Plane { get; set; }

    protected override void Start()
    {
        mainCamera = Camera.Main;
        Get<Camera>()!.BeforeCull += Place;
    }

    protected override void OnDestroy() => Get<Camera>().OrNull()?.BeforeCull -= Place;

    void Place(Camera camera)
    {
        if (!Enabled || Plane.IsDestroyed || MainLight.OrNull() is not { } light || mainCamera.OrNull() is not { } main)
            return;
        var plate = Plane.Transform;
        plate.Position = main.Transform.Position - Distance * light.Transform.Forward;
        plate.LookAt(main.Transform.Position);
        plate.Rotate(Vector3.UnitX, 90);
    }
}
