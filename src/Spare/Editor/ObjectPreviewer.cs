using Pavuro.Client.Inventory;
using Pavuro.Client.World;

namespace Pavuro.Spare;

/// <summary>
/// Renders a copy of an object alone into a texture. Other cameras don't see the copy, which still belongs to the caller.
/// </summary>
public sealed class ObjectPreviewer : Component
{
    const float Size = 2, Height = 1.2f, Distance = 2.2f, DegreesPerSecond = 9.3f, FieldOfView = 35;

    static readonly Vector3 firstPlace = new(0, 300, 0), nextPlace = new(10, 0, 0);

    LayerFlags layers;
    Vector3 pivot;
    Camera eye = null!;

    public RenderTexture PreviewTexture { get; private set; } = null!;

    public SceneObject? PreviewSceneObject { get; private set; }

    /// <summary>Uses a position of its own, far from the world and from other copies.</summary>
    public static ObjectPreviewer Create(int textureSize, CameraClear clear, LayerFlags layersToRender, SceneObject root, string name,
        SceneObject copy) =>
        Create(textureSize, textureSize, clear, layersToRender, Vector3.Zero, root,
            firstPlace + nextPlace * ++SessionState.Get<PerSession>().Count, name, null, copy);

    /// <param name="layersToRender">Layers of the copy's parts.</param>
    /// <param name="cameraOffset">For a copy with a size of one meter.</param>
    /// <param name="wo">The copied world object, if any.</param>
    public static ObjectPreviewer Create(int textureWidth, int textureHeight, CameraClear clear, LayerFlags layersToRender,
        Vector3 cameraOffset, SceneObject root,
        Vector3 previewPosition, string name, QBWorldObjectClient? wo, SceneObject copy)
    {
        var previewer = SceneObject.Create($"Preview_{name}_RenderCam", root).Add<ObjectPreviewer>();
        previewer.layers = layersToRender;
        previewer.Stage(copy, root, previewPosition, wo?.GetLocalBounds(BoundsContext.Preview) ?? ComputeLocalBounds(copy));
        InventoryItemPreviewer.FitPath(wo, copy.Transform);
        previewer.PreviewTexture = new(textureWidth, textureHeight, samples: 2);
        previewer.eye = previewer.Object.Add(new Camera
        {
            CullingMask = (int)LayerFlags.Preview, Clear = clear, Background = Color.Clear, Fog = false, FieldOfView = FieldOfView,
            Aspect = (float)textureWidth / textureHeight, Near = 0.05f, Far = 100, Target = previewer.PreviewTexture,
        });
        previewer.Transform.Position = previewer.pivot + 2 * (new Vector3(0, Height, -Distance) + cameraOffset);
        previewer.Transform.LookAt(previewer.pivot);
        previewer.eye.BeforeCull += _ => previewer.Show();
        previewer.eye.AfterRender += _ => previewer.Hide();
        return previewer;
    }

    /// <summary>Returns the bounds of all renderers, in the object's local space.</summary>
    public static Bounds ComputeLocalBounds(SceneObject thing)
    {
        if (thing.GetAllBelow<Renderer>().GetBounds() is not { } bounds)
        {
            Log.Warning("Renderers required for correct bounds");
            return default;
        }
        return bounds.Transform(thing.Transform.WorldToLocal);
    }

    /// <param name="rotateSpeed">In degrees per second. 0 for the default.</param>
    public void UpdateRotation(float rotateSpeed = 0) =>
        PreviewSceneObject.OrNull()?.Transform.RotateAround(pivot, Vector3.UnitY,
            (rotateSpeed > 0 ? rotateSpeed : DegreesPerSecond) * Time.Delta);

    public void FaceSceneObject(SceneObject other) => Transform.LookAt(other.Transform.Position);

    /// <summary>Moves the camera to another position in the world.</summary>
    /// <param name="angles">In degrees.</param>
    public void OverrideCameraForPreviewer(Vector3 angles, Vector3 position) =>
        (Transform.Rotation, Transform.Position) = (Rotations.FromAngles(angles), position);

    protected override void OnDestroy()
    {
        eye.Target = null;
        PreviewTexture.Destroy();
    }

    sealed class PerSession
    {
        public int Count;
    }

    void Stage(SceneObject copy, SceneObject root, Vector3 place, Bounds bounds)
    {
        PreviewSceneObject = copy;
        InventoryItemPreviewer.HideHelpers(copy);
        copy.SetParent(root);
        copy.Transform.Position = place;
        pivot = Studio.Pose(copy.Transform, bounds, Size, 180);
        Hide();
    }

    void Show()
    {
        if (PreviewSceneObject.OrNull() is { } copy)
            Studio.Show(copy.Transform, layers);
    }

    void Hide()
    {
        if (PreviewSceneObject.OrNull() is { } copy)
            Studio.Hide(copy.Transform, layers);
    }
}

/// <summary>Gives a camera its own texture to render to.</summary>
public sealed class PreviewObject : Component
{
    // Set by the template.

    public Camera? PreviewCamera { get; set; }

    public int Width { get; set; } = 256;

    public int Height { get; set; } = 256;

    public int AntiAliasing { get; set; } = 1;

    public RenderTexture? RenderTexture { get; private set; }

    protected override void OnCreate() => PreviewCamera!.Target = RenderTexture = new(Width, Height, samples: AntiAliasing);

    protected override void OnDestroy()
    {
        PreviewCamera.OrNull()?.Target = null;
        RenderTexture.OrNull()?.Destroy();
    }
}
