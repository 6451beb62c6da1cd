using Pavuro.Client.Logic;
using Pavuro.Client.Progression;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Inventory;

/// <summary>Shows an item as a small rotating model. Many previews share the time of each frame, for building and for rendering.</summary>
public sealed class InventoryItemPreviewer : Previewer
{
    const float Size = 2, LineWidth = 0.3f;

    /// <summary>In degrees. At this angle, the front of signs and the side of weapons are both visible.</summary>
    const float FirstTurn = 35;

    /// <summary>Height of a name with one line.</summary>
    public const float NameHeight = 34;

    /// <summary>Height of a name with two lines.</summary>
    const float LongNameHeight = 62;

    /// <summary>Visible height above and below the center at a distance of 1, for models without visible parts.</summary>
    const float UsualHeight = 0.27f;

    /// <summary>Margin around a model, as a factor.</summary>
    const float Air = 1.05f;

    /// <summary>Seconds per frame for building models.</summary>
    const double BuildingSeconds = 0.003;

    /// <summary>Relative to the model's center.</summary>
    static readonly Vector3 cameraOffset = new(4.57f, 2, 0.15f);

    static readonly Vector3 studio = new(100, 1000, 0);

    byte[]? data;
    PavuroPackageClient? package;
    Transform? model;
    Vector3 middle;
    LayerFlags layers;
    float drawnAt;

    // Set by the template.

    public float DegreesPerSecond { get; set; } = 9.3f;

    /// <summary>Displayed below the image, which uses the remaining space.</summary>
    public Text? Name { get; set; }

    protected override PreviewGroup Group => SessionState.Get<PerSession>().Group;

    /// <summary>Shows the content of an item, as soon as there is time to build it.</summary>
    public void Show(byte[] package)
    {
        Clear();
        data = package;
    }

    /// <summary>Shows a copy of the visible parts of a world object, without its behavior.</summary>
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
        ref var building = ref SessionState.Get<PerSession>().Building;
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
        if (Camera.OrNull() is not { } eye)
            return;
        bool isNew = FitPicture();
        if (isNew)
            Frame(eye);
        if (isNew || eye.Target.OrNull() is not null && Group.IsTurnOf(this))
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
        // Objects can have fewer visible parts here than in the world.
        var seen = wo.SceneObject.GetAllBelow<MeshRenderer>().FindAll(renderer => renderer.Enabled)
            .GetBounds()?.Transform(wo.Transform.WorldToLocal);
        Pose(wo.SceneObject, seen ?? new(Vector3.Zero, Vector3.One), wo.PreviewLayerMask);
        FitPath(wo, model!);
    }

    /// <summary>Scales a platform's path and its line with the model.</summary>
    internal static void FitPath(QBWorldObjectClient? wo, Transform model)
    {
        if (wo is not QBMovingPlatformGroup group)
            return;
        group.Platform?.RecalculateMovement();
        if (model.Object.GetBelow<LineRenderer>() is { } line)
            line.Width = model.LocalScale.X * LineWidth;
    }

    /// <summary>Hides parts that are only for builders, and halos, which need a background.</summary>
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
        // No part of the model is closer than this. A larger value avoids z-fighting of flat parts.
        Camera!.Near = cameraOffset.Length() / 2;
        drawnAt = Time.Now;
        Stage!.SetActive(IsActiveAndEnabled);
    }

    void MakeRoom()
    {
        if (Name.OrNull() is not { } name)
            return;
        name.Rect.Rebuild();
        name.Rect.Height = name.GetPreferredHeight(name.Rect.Width) > NameHeight ? LongNameHeight : NameHeight;
        Picture.Rect.Margins = Picture.Rect.Margins with { Bottom = name.Rect.Height };
    }

    /// <summary>Adjusts the camera so that the model fills the image at every rotation, without being cut off.</summary>
    void Frame(Camera eye)
    {
        float distance = cameraOffset.Length(), rise = cameraOffset.Y / distance, level = MathF.Sqrt(1 - rise * rise);
        float low = 0, high = 0, side = 0;
        foreach (var part in model!.Object.GetAllBelow<MeshRenderer>())
        {
            if (!part.Enabled || part.Get<MeshFilter>()?.Mesh.OrNull() is not { } mesh)
                continue;
            var place = part.Transform.LocalToWorld;
            foreach (var point in mesh.Vertices)
                Include(Vector3.Transform(point, place) - middle);
            // Cube models have no vertices here, so this uses the corners of their bounds.
            for (int i = 0; i < 8 && mesh.Vertices.Length == 0; i++)
            {
                var corner = new Vector3(i % 2, i / 2 % 2, i / 4) * 2 - Vector3.One;
                Include(Vector3.Transform(mesh.Bounds.Center + mesh.Bounds.Extents * corner, place) - middle);
            }
        }
        // The model may have no visible parts.
        if (low == high)
            (low, high) = (-UsualHeight, UsualHeight);
        eye.Transform.Position = middle + cameraOffset;
        eye.Transform.LookAt(middle);
        eye.Transform.LookAt(eye.Transform.ToWorld(new(0, (low + high) / 2, 1)));
        eye.FieldOfView = float.RadiansToDegrees(2 * MathF.Atan(MathF.Max((high - low) / 2, side / eye.Aspect) * Air));

        // While the model rotates, each point moves on a circle, which the camera sees from above.
        void Include(Vector3 point)
        {
            float radius = new Vector2(point.X, point.Z).Length(), depth = distance - point.Y * rise,
                near = (point.Y * level - radius * rise) / (depth - radius * level),
                far = (point.Y * level + radius * rise) / (depth + radius * level);
            (low, high) = (MathF.Min(low, MathF.Min(near, far)), MathF.Max(high, MathF.Max(near, far)));
            side = MathF.Max(side, radius / MathF.Sqrt(depth * depth - radius * radius * level * level));
        }
    }

    /// <summary>Disables colliders and sounds.</summary>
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

    sealed class PerSession
    {
        public readonly PreviewGroup Group = new(drawnPerFrame: 3);
        public (long Frame, double Seconds) Building;
    }
}
