using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>A cube model that somebody has placed, in the world or in a group. It comes into view and leaves it as a whole.</summary>
[Kind(WorldObjectType.CubeModel)]
public sealed class QBCubeModelInstance : QBCubeModelBase
{
    CullingSubscriberBase? cullingSubscriberBase;
    int? distanceBand;

    public QBCubeModelInstance(WorldObjectTable data, WorldObjectMap worldObjects,
        PrototypeMap prototypes) : base(data, worldObjects, prototypes)
    {
        if (QBGameControllerBase.LocalPlayerOrNone?.ProfileID != PrototypeCubeModel.AuthorProfileID)
            InteractionFlags &= ~InteractionFlags.CanAddToInventory;
    }

    /// <summary>Whether it was in sight, and near enough for its size, when that changed last.</summary>
    public bool IsVisibleSet { get; private set; }

    /// <summary>Whether it lies in an ordinary group, and isn't a part of something larger.</summary>
    public bool IsByItself => Group?.GetType() == typeof(QBGroup);

    public override void Initialize()
    {
        base.Initialize();
        ShowByItself();
    }

    public override void Destroy()
    {
        if (IsVisibleSet)
            PrototypeCubeModel.RemoveReferenceFromAllChunks();
        cullingSubscriberBase?.Destroy();
        cullingSubscriberBase = null;
        base.Destroy();
    }

    public override void PositionChangedNotify()
    {
        FitSphere();
        base.PositionChangedNotify();
    }

    protected override void RotationChangedNotify()
    {
        FitSphere();
        base.RotationChangedNotify();
    }

    public override void DirtyChunksRegeneratedHandler(IReadOnlySet<IntVector> chunksChanged)
    {
        base.DirtyChunksRegeneratedHandler(chunksChanged);
        FitSphere();
    }

    /// <summary>Whatever lies in an ordinary group comes into view by itself. Parts of something larger are shown by that.</summary>
    internal void ShowByItself()
    {
        if (cullingSubscriberBase is null && IsByItself)
            EnableCulling();
    }

    public void EnableCulling() => SetupCulling(new ModelSphere(this));

    /// <summary>For owners that show and hide more than the cubes.</summary>
    public void SetupCulling(Action<SphereChange> onStateChanged) => SetupCulling(new CullingSubscriberBase(onStateChanged));

    void SetupCulling(CullingSubscriberBase sphere)
    {
        cullingSubscriberBase?.Destroy();
        cullingSubscriberBase = sphere;
        FitSphere();
    }

    /// <summary>Has it seen as far as that band reaches, whatever its size.</summary>
    public void SetCullDistanceBand(int distanceBandIndex)
    {
        distanceBand = distanceBandIndex;
        FitSphere();
    }

    public void OnStateChanged(SphereChange change) => Show(IsLodVisible(change));

    /// <summary>For an owner that moves it about, and knows itself when it is in sight.</summary>
    public void Show(bool visible)
    {
        if (visible != IsVisibleSet)
        {
            IsVisibleSet = visible;
            if (visible)
                PrototypeCubeModel.AddReferenceToAllChunks();
            else
                PrototypeCubeModel.RemoveReferenceFromAllChunks();
        }
        ChangeLODVisible();
    }

    public bool IsLodVisible(SphereChange change) =>
        cullingSubscriberBase is { } sphere && CullingApiWrapper.Visible(change, sphere.DistanceBandIndex);

    public void ChangeLODVisible()
    {
        foreach (var (_, instance) in ChunkInstances)
            instance.Renderer.Enabled = IsVisibleSet;
    }

    public ChunkInstances.ChunkInstanceVariables GetChunkInstance(IntVector chunkPos) => ChunkInstances.GetChunk(chunkPos);

    public override bool CompareWithPavuroPackage(QBWorldObjectClient wo, PavuroPackageClient package, ref int insertedByProfileID)
    {
        insertedByProfileID = PrototypeCubeModel.AuthorProfileID;
        return wo is QBCubeModelBase { PrototypeCubeModel: var prototype } && PrototypeCubeModel.CompareGeometry(prototype);
    }

    public override void Compare(QBWorldObjectClient wo, bool visibleCubesOnly, ref int matchingCubeCount, ref int investigatedCubeCount)
    {
        if (wo.WorldObjectType == WorldObjectType)
            PrototypeCubeModel.CompareGeometryDetailed(((QBCubeModelBase)wo).PrototypeCubeModel, visibleCubesOnly, ref matchingCubeCount,
                ref investigatedCubeCount);
    }

    /// <summary>The builder works on the cubes.</summary>
    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        Log.Info($"{editor}");
        if (editor.SingleSelectedWO is null)
        {
            editor.SelectWO(Id, addToSelection: false, showVisuals: true);
            Log.Warning("OnEnter called with no seletect wo, defaulting to this Id");
        }
        editor.Event = EditorEvent.EditCubes;
        return true;
    }

    public override (Vector3 Middle, Vector3[] Corners) GetSelectionBox() => (GetBounds().Center, GetSnappedCorners());

    public override void AddPreviewBox()
    {
        var box = FindOrCreateBox<PreviewBox>(PreviewBoxScale);
        box.Object.Transform.LocalPosition = GetBounds().Center;
        box.Show(TemplatePool.Instance.PreviewBoxMaterial, GetSnappedCorners());
    }

    /// <summary>The box around the cubes, seen from its middle and widened to the grid on which the object would stand.</summary>
    Vector3[] GetSnappedCorners()
    {
        bool toCells = QBGameControllerBase.GameMode == QBGameMode.Edit && QBGameControllerBase.EditModeUI is { IsGridSnap: true };
        float unit = (toCells ? 1 : GridPoints.NoneGridSize) / SceneObject.Transform.LocalScale.Y;
        var bounds = GetBounds();
        var half = new Vector3(0.5f);
        var min = Snap(bounds.Min, MathF.Floor);
        var max = Snap(bounds.Max, MathF.Ceiling);
        return BoxMeshes.GetCorners(min, max);

        Vector3 Snap(Vector3 point, Func<float, float> round)
        {
            var steps = (point + half) / unit;
            return new Vector3(round(Cut(steps.X)), round(Cut(steps.Y)), round(Cut(steps.Z))) * unit - half - bounds.Center;
        }

        // What is on the grid but for rounding stays there.
        static float Cut(float value) => MathF.Truncate(value * 1e5f) / 1e5f;
    }

    void FitSphere()
    {
        if (cullingSubscriberBase is not { } sphere)
            return;
        var bounds = GetWorldBounds();
        sphere.Setup(bounds.Extents.Length(), bounds.Center, distanceBand);
    }

    /// <summary>One for each of thousands of models: an action would take more memory.</summary>
    sealed class ModelSphere(QBCubeModelInstance model) : CullingSubscriberBase
    {
        public override void OnStateChanged(SphereChange change) => model.OnStateChanged(change);
    }
}
