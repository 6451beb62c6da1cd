using Pavuro.Client.Logic;
using Pavuro.Client.Progression;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Inventory;

/// <summary>Shows an item as a small model that turns. Many of them share each frame: they are built one after the other, too.</summary>
public sealed class InventoryItemPreviewer : Previewer
{
    const float Size = 2, LineWidth = 0.3f;

    /// <summary>Shows the front of a sign and yet the side of a weapon.</summary>
    const float FirstTurn = 35;

    /// <summary>Of one line, and of two.</summary>
    const float NameHeight = 34, LongNameHeight = 62;

    /// <summary>Above and below the middle, of what is one unit away.</summary>
    const float UsualHeight = 0.27f;

    /// <summary>Around a model.</summary>
    const float Air = 1.05f;

    /// <summary>Of each frame, for those that still have to be built.</summary>
    const double BuildingSeconds = 0.003;

    /// <summary>From the middle of the model.</summary>
    static readonly Vector3 cameraOffset = new(4.57f, 2, 0.15f);

    static readonly Vector3 studio = new(100, 1000, 0);

    byte[]? data;
    PavuroPackageClient? package;
    Transform? model;
    Vector3 middle;
    LayerFlags layers;
    float drawnAt;

    // The template says these.

    public float DegreesPerSecond { get; set; } = 9.3f;

    /// <summary>Stands below the picture, which gets all the room that it leaves.</summary>
    public Text? Name { get; set; }

    protected override PreviewGroup Group => SessionState.Get<Kept>().Group;

    /// <summary>Shows the contents of an item, as soon as there is time for it.</summary>
    public void Show(byte[] package)
    {
        Clear();
        data = package;
    }

    /// <summary>Shows what there is to be seen of a thing in the world, and nothing of what it does.</summary>
    public void Show(QBWorldObjectClient thing)
    {
        Clear();
        var model = SceneObject.Create(thing.SceneObject.Name);
        thing.ShowWhole(() => CopyLook(thing, model));
        Pose(model, model.GetAllBelow<MeshRenderer>().GetBounds()?.Transform(model.Transform.WorldToLocal)
            ?? new(Vector3.Zero, Vector3.One),
            LayerFlags.Default);
    }

    static void CopyLook(QBWorldObjectClient thing, SceneObject model)
    {
        foreach (var part in thing.SceneObject.GetAllBelow<MeshRenderer>())
        {
            if (!part.Enabled || !LayerUtil.HasFlags(thing.PreviewLayerMask, 1 << part.Object.Layer)
                || part.Object.GetAbove<GameRankDisplayObject>() is not null)
                continue;
            var (copy, place) = (SceneObject.Create(part.Object.Name, model), thing.Transform);
            copy.Transform.LocalPosition = place.ToLocal(part.Transform.Position);
            copy.Transform.LocalRotation = Quaternion.Conjugate(place.Rotation) * part.Transform.Rotation;
            copy.Transform.LocalScale = part.Transform.Scale / place.Scale;
            copy.Add(new MeshFilter { Mesh = part.Get<MeshFilter>()?.Mesh });
            copy.Add(new MeshRenderer { SharedMaterial = part.SharedMaterial });
        }
    }

    /// <summary>Shows a cube of a material.</summary>
    public void Show(Mesh cube)
    {
        Clear();
        var shown = new SceneObject("Cube") { Components = { new MeshFilter { Mesh = cube },
            new MeshRenderer { SharedMaterial = MaterialLoader.Current!.CubeModelMaterial } } }.Copy();
        Pose(shown, new(Vector3.Zero, Vector3.One), LayerFlags.Default);
    }

    protected override void LateUpdate()
    {
        ref var building = ref SessionState.Get<Kept>().Building;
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
        if (Camera.OrNone() is not { } eye)
            return;
        bool isNew = FitPicture();
        if (isNew)
            Frame(eye);
        if (isNew || eye.Target.OrNone() is not null && Group.IsTurnOf(this))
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
        HideHelpers(wo.SceneObject);
        // Things show less of themselves here than in the world, so only what can be seen counts.
        var seen = wo.SceneObject.GetAllBelow<MeshRenderer>().FindAll(renderer => renderer.Enabled)
            .GetBounds()?.Transform(wo.Transform.WorldToLocal);
        Pose(wo.SceneObject, seen ?? new(Vector3.Zero, Vector3.One), wo.PreviewLayerMask);
        FitLines(wo, model!);
    }

    /// <summary>The way of a platform is drawn as thin as the rest is small.</summary>
    internal static void FitLines(QBWorldObjectClient? wo, Transform model)
    {
        if (wo is QBMovingPlatformGroup && model.Object.GetBelow<LineRenderer>() is { } line)
            line.Width = model.LocalScale.X * LineWidth;
    }

    /// <summary>What only concerns builders isn't seen, nor is a halo, which has nothing behind it here.</summary>
    internal static void HideHelpers(SceneObject model)
    {
        foreach (var part in model.GetAllBelow<Component>(includeInactive: true))
            if (part is TriggerBoxEvents or SelectionBox or FacesCamera)
                part.Get<Renderer>()?.Enabled = false;
    }

    void Pose(SceneObject shown, Bounds bounds, LayerFlags shownLayers)
    {
        MakeRoom();
        SetStage(studio, fieldOfView: 30);
        shown.SetParent(Stage);
        model = shown.Transform;
        model.LocalPosition = default;
        middle = Studio.Pose(model, bounds, Size, FirstTurn);
        layers = shownLayers;
        // Nothing comes closer, and what lies flat on something isn't mixed up with it.
        Camera!.Near = cameraOffset.Length() / 2;
        drawnAt = Time.Now;
        Stage!.SetActive(IsActiveAndEnabled);
    }

    void MakeRoom()
    {
        if (Name.OrNone() is not { } name)
            return;
        name.Rect.Rebuild();
        name.Rect.Height = name.GetPreferredHeight(name.Rect.Width) > NameHeight ? LongNameHeight : NameHeight;
        Picture.Rect.Margins = Picture.Rect.Margins with { Bottom = name.Rect.Height };
    }

    /// <summary>The model fills the picture, and nothing of it is cut off, however it turns.</summary>
    void Frame(Camera eye)
    {
        float distance = cameraOffset.Length(), rise = cameraOffset.Y / distance, level = MathF.Sqrt(1 - rise * rise);
        float low = 0, high = 0, side = 0;
        foreach (var part in model!.Object.GetAllBelow<MeshRenderer>())
        {
            if (!part.Enabled || part.Get<MeshFilter>()?.Mesh.OrNone() is not { } mesh)
                continue;
            var place = part.Transform.LocalToWorld;
            foreach (var point in mesh.Vertices)
                Include(Vector3.Transform(point, place) - middle);
            // Of cubes there is only their box.
            for (int i = 0; i < 8 && mesh.Vertices.Length == 0; i++)
            {
                var corner = new Vector3(i % 2, i / 2 % 2, i / 4) * 2 - Vector3.One;
                Include(Vector3.Transform(mesh.Bounds.Center + mesh.Bounds.Extents * corner, place) - middle);
            }
        }
        // Perhaps there is nothing to be seen of it.
        if (low == high)
            (low, high) = (-UsualHeight, UsualHeight);
        eye.Transform.Position = middle + cameraOffset;
        eye.Transform.LookAt(middle);
        eye.Transform.LookAt(eye.Transform.ToWorld(new(0, (low + high) / 2, 1)));
        eye.FieldOfView = float.RadiansToDegrees(2 * MathF.Atan(MathF.Max((high - low) / 2, side / eye.Aspect) * Air));

        // Each point goes round on a circle, which is seen from above.
        void Include(Vector3 point)
        {
            float radius = new Vector2(point.X, point.Z).Length(), depth = distance - point.Y * rise,
                near = (point.Y * level - radius * rise) / (depth - radius * level),
                far = (point.Y * level + radius * rise) / (depth + radius * level);
            (low, high) = (MathF.Min(low, MathF.Min(near, far)), MathF.Max(high, MathF.Max(near, far)));
            side = MathF.Max(side, radius / MathF.Sqrt(depth * depth - radius * radius * level * level));
        }
    }

    /// <summary>Nobody can touch or hear it.</summary>
    static void Calm(SceneObject model)
    {
        foreach (var part in model.GetAllBelow<Component>(includeInactive: true))
            if (part is Collider or AudioSource)
                part.Enabled = false;
    }

    void Draw(Camera eye)
    {
        model!.RotateAround(middle, Vector3.UnitY, DegreesPerSecond * (Time.Now - drawnAt));
        drawnAt = Time.Now;
        Studio.Draw(eye, model, layers);
    }

    protected override void Clear()
    {
        data = null;
        package?.Destroy();
        (package, model) = (null, null);
        base.Clear();
    }

    sealed class Kept
    {
        public readonly PreviewGroup Group = new(drawnPerFrame: 3);
        public (long Frame, double Seconds) Building;
    }
}
