using Pavuro.Client.Logic;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Inventory;

/// <summary>
/// Shows an item as a small model that turns. The model stands far from the world, where only its own camera sees it. Many of them share
/// each frame: they are built one after the other, and take turns at being drawn. Hidden ones do nothing.
/// </summary>
public sealed class InventoryItemPreviewer : Component
{
    const float Size = 2, DegreesPerSecond = 9.3f, FieldOfView = 30;

    /// <summary>Shows the front of a sign and yet the side of a weapon.</summary>
    const float FirstTurn = 50;

    /// <summary>Of each frame, for those that still have to be built.</summary>
    const double BuildingSeconds = 0.003;

    /// <summary>From the middle of the model.</summary>
    static readonly Vector3 cameraOffset = new(4.57f, 2, 0.15f);

    static readonly Vector3 studio = new(100, 1000, 0);

    static readonly PreviewGroup group = new(drawnPerFrame: 3);
    static (long Frame, double Seconds) building;

    byte[]? data;
    PavuroPackageClient? package;
    SceneObject? stage;
    Transform? model;
    Camera? camera;
    Vector3 middle;
    LayerFlags layers;
    float drawnAt;

    // The template says these.

    public RawImage? Picture { get; set; }

    public int Width { get; set; } = 160;

    public int Height { get; set; } = 120;

    /// <summary>Shows the contents of an item, as soon as there is time for it.</summary>
    public void Show(byte[] package)
    {
        Clear();
        data = package;
    }

    /// <summary>Shows a cube of a material.</summary>
    public void Show(Mesh cube)
    {
        Clear();
        var shown = new SceneObject("Cube") { Components = { new MeshFilter { Mesh = cube }, new MeshRenderer { SharedMaterial = MaterialLoader.Current!.CubeModelMaterial } } }.Copy();
        Stage(shown, new(Vector3.Zero, Vector3.One), LayerFlags.Default);
    }

    protected override void OnCreate() => Picture!.Enabled = false;

    protected override void OnEnable()
    {
        group.Add(this);
        stage.OrNone()?.SetActive(true);
    }

    protected override void OnDisable()
    {
        group.Remove(this);
        stage.OrNone()?.SetActive(false);
    }

    protected override void OnDestroy() => Clear();

    protected override void LateUpdate()
    {
        if (building.Frame != Time.Frame)
            building = (Time.Frame, 0);
        if (data is not null && building.Seconds < BuildingSeconds)
        {
            double start = Time.Real;
            var stream = new BytePacker(data);
            data = null;
            Build(new(stream, readRuntimeValues: false));
            building.Seconds += Time.Real - start;
        }
        if (camera.OrNone() is { } eye && group.IsTurnOf(this))
            Draw(eye);
    }

    void Build(PavuroPackageClient contents)
    {
        package = contents;
        if (contents.Root is not { } wo)
            return;
        contents.InventoryInitialize();
        wo.TraverseRecursiveTail(part => part.HideConnectors());
        Calm(wo.SceneObject);
        // Things show less of themselves here than in the world, so only what can be seen counts.
        var bounds = new Bounds(Vector3.Zero, Vector3.One);
        if (wo.SceneObject.GetAllBelow<MeshRenderer>().FindAll(renderer => renderer.Enabled) is [var first, .. var others])
        {
            bounds = first.Bounds;
            others.ForEach(renderer => bounds.Encapsulate(renderer.Bounds));
            bounds = bounds.Transform(wo.Transform.WorldToLocal);
        }
        Stage(wo.SceneObject, bounds, wo.PreviewLayerMask);
        if (wo is QBMovingPlatformGroup && wo.SceneObject.GetBelow<LineRenderer>() is { } line)
            line.StartWidth = line.EndWidth = model!.LocalScale.X * 0.3f;
    }

    void Stage(SceneObject shown, Bounds bounds, LayerFlags shownLayers)
    {
        stage = SceneObject.Create("ItemPreview");
        stage.Transform.Position = studio;
        shown.SetParent(stage);
        model = shown.Transform;
        model.LocalRotation = Quaternion.Identity;
        model.LocalPosition = default;
        var extent = model.LocalScale * bounds.Size;
        model.LocalScale *= Size / MathF.Max(0.01f, MathF.Max(extent.X, MathF.Max(extent.Y, extent.Z)));
        middle = model.ToWorld(bounds.Center);
        model.RotateAround(middle, Vector3.UnitY, FirstTurn);
        layers = shownLayers | LayerFlags.Hidden;
        LayerUtil.SetLayerRecursively(model, (int)layers, LayerUtil.GetLayerNumber(LayerFlags.Hidden));

        camera = PreviewGroup.CreateCamera(stage, FieldOfView);
        camera.Target = RenderTexture.Take(Width, Height, depthBits: 16, samples: 2);
        camera.Transform.Position = middle + cameraOffset;
        camera.Transform.LookAt(middle);
        drawnAt = Time.Now;
        Draw(camera);
        Picture!.Texture = camera.Target;
        Picture.Enabled = true;
    }

    /// <summary>Nobody can touch or hear it, and what only concerns builders isn't seen.</summary>
    static void Calm(SceneObject model)
    {
        foreach (var part in model.GetAllBelow<Component>(includeInactive: true))
            if (part is Collider or AudioSource)
                part.Enabled = false;
            else if (part is TriggerBoxEvents or SelectionBox)
                part.Get<Renderer>()?.Enabled = false;
    }

    void Draw(Camera eye)
    {
        model!.RotateAround(middle, Vector3.UnitY, DegreesPerSecond * (Time.Now - drawnAt));
        drawnAt = Time.Now;
        LayerUtil.SetLayerRecursively(model, (int)layers, LayerUtil.GetLayerNumber(LayerFlags.Preview));
        eye.RenderNow();
        LayerUtil.SetLayerRecursively(model, (int)LayerFlags.Preview, LayerUtil.GetLayerNumber(LayerFlags.Hidden));
    }

    void Clear()
    {
        data = null;
        camera.OrNone()?.Target.OrNone()?.Return();
        package?.Destroy();
        package = null;
        stage.OrNone()?.Destroy();
        (stage, model, camera) = (null, null, null);
    }
}
