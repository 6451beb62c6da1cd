using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>A cube model that a builder has placed, in the world or in a group. It is culled as a whole.</summary>
[Kind(WorldObjectType.CubeModel)]
public sealed class QBCubeModelInstance : QBCubeModelBase
{
    CullingSubscriberBase? cullingSubscriberBase;
    int? distanceBand;

    public QBCubeModelInstance(WorldObjectTable data, WorldObjectMap worldObjects,
        PrototypeMap prototypes) : base(data, worldObjects, prototypes)
    {
        if (QBGameControllerBase.LocalPlayerOrNull?.ProfileID != PrototypeCubeModel.AuthorProfileID)
            InteractionFlags &= ~InteractionFlags.CanAddToInventory;
    }

    /// <summary>Whether it was in view and close enough for its size at the last change.</summary>
    public bool IsVisibleSet { get; private set; }

    /// <summary>Whether it is in a plain group, not a part of a larger object.</summary>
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

    /// <summary>Models in a plain group have their own culling. Larger objects show and hide their parts themselves.</summary>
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

    /// <summary>Makes the model visible up to the distance of the given band, regardless of its size.</summary>
    public void SetCullDistanceBand(int distanceBandIndex)
    {
        distanceBand = distanceBandIndex;
        FitSphere();
    }

    public void OnStateChanged(SphereChange change) => Show(IsLodVisible(change));

    /// <summary>For an owner that moves the model and knows when it is visible.</summary>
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

    /// <summary>Starts editing the cubes.</summary>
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

    /// <summary>The corners of the box around the cubes, relative to its center and extended to the builder's grid.</summary>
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

        // Ignores rounding errors, so that points on the grid stay there.
        static float Cut(float value) => MathF.Truncate(value * 1e5f) / 1e5f;
    }

    void FitSphere()
    {
        if (cullingSubscriberBase is not { } sphere)
            return;
        var bounds = GetWorldBounds();
        sphere.Setup(bounds.Extents.Length(), bounds.Center, distanceBand);
    }

    /// <summary>A subclass, because an action for each of thousands of models would take more memory.</summary>
    sealed class ModelSphere(QBCubeModelInstance model) : CullingSubscriberBase
    {
        public override void OnStateChanged(SphereChange change) => model.OnStateChanged(change);
    }
}
