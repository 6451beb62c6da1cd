using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Avatar;

/// <summary>
/// Shows a figure by itself: it stands about, or walks and turns. What is seen is a copy far from the world, where only its own camera
/// sees it. Of many previews those that walk are drawn in each frame and the others take turns; hidden ones do nothing.
/// </summary>
public sealed class SpawnRolePreviewer : Component
{
    const float FieldOfView = 23, DegreesPerSecond = 24;

    const string Idle = "Idle", Walk = "Walk";

    /// <summary>In parts of the usual pace.</summary>
    const float WalkSpeed = 0.7f;

    /// <summary>Milliseconds by which movements have begun already, and over which those of several figures are spread.</summary>
    const int Ahead = 500, Spread = 80_000;

    static readonly Vector3 studio = new(500, 1000, 0), middle = new(0, 0.97f, 0);

    static readonly PreviewGroup group = new(drawnPerFrame: 2);

    SceneObject? stage;
    QBBodyObject? figure;
    Camera? camera;
    float turned;
    bool isOutdated;

    // The template says these.

    public RawImage? Picture { get; set; }

    /// <summary>From between the figure's feet, before it.</summary>
    public Vector3 CameraOffset { get; set; } = new(0, 1.5f, -6);

    /// <summary>Without colours.</summary>
    public bool IsGrey
    {
        get;
        set
        {
            isOutdated |= field != value;
            field = value;
            camera.OrNone()?.Greyness = value ? 1 : 0;
        }
    }

    public bool IsWalking { get; private set; }

    /// <summary>Shows a copy of what has a body in it or is one; nothing for anything else.</summary>
    public void Show(SceneObject? source)
    {
        Clear();
        Picture!.Enabled = false;
        if (source.OrNone()?.GetBelow<QBBodyObject>(includeInactive: true) is not { } body)
            return;
        stage = SceneObject.Create("FigurePreview");
        stage.Transform.Position = studio;
        stage.SetActive(IsActiveAndEnabled);
        figure = TemplatePool.Instance.FindTemplate(typeof(QBBody))!.Copy(stage).Get<QBBodyObject>()!;
        Dress(figure, body);
        camera = PreviewGroup.CreateCamera(stage, FieldOfView);
        camera.Greyness = IsGrey ? 1 : 0;
        camera.Transform.LocalPosition = CameraOffset;
        camera.Transform.LookAt(studio + middle);
        stage.SetLayerBelow(LayerUtil.GetLayerNumber(LayerFlags.Hidden));
        StartInactiveAnimation();
    }

    /// <summary>It walks on the spot, and lets itself be seen from all sides.</summary>
    public void StartActiveAnimation()
    {
        if (figure == null)
            return;
        IsWalking = true;
        figure.BoneAnimation.FallBackWalkSpeed = WalkSpeed;
        figure.BoneAnimation.StartAnimation(Walk, QBNetworkGame.ServerTimeInMilliSeconds - Ahead);
    }

    /// <summary>It stands about, each in its own time.</summary>
    public void StartInactiveAnimation()
    {
        IsWalking = false;
        turned = 0;
        figure.OrNone()?.BoneAnimation.StartAnimation(Idle, QBNetworkGame.ServerTimeInMilliSeconds - Ahead - Random.Shared.Next(Spread));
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

    // A window that closes shows its last picture for a moment.
    protected override void OnDestroy() => Clear();

    protected override void LateUpdate()
    {
        if (camera.OrNone() is not { } eye)
            return;
        FitPicture(eye);
        if (IsWalking)
            turned += DegreesPerSecond * Time.Delta;
        if (eye.Target.OrNone() is null || !isOutdated && !IsWalking && !group.IsTurnOf(this))
            return;
        isOutdated = false;
        figure!.Transform.LocalRotation = Rotations.FromAngles(0, 180 + turned, 0);
        stage!.SetLayerBelow(LayerUtil.GetLayerNumber(LayerFlags.Preview));
        eye.RenderNow();
        stage.SetLayerBelow(LayerUtil.GetLayerNumber(LayerFlags.Hidden));
    }

    /// <summary>Hangs the parts that one body shows on the bones of another, which nobody can touch or hear.</summary>
    static void Dress(QBBodyObject figure, QBBodyObject source)
    {
        foreach (var collider in figure.Object.GetAllBelow<Collider>(includeInactive: true))
            collider.Enabled = false;
        var bones = source.BodyData.PartBones;
        foreach (var filter in source.AvatarBlinker.MeshFilters)
        {
            if (filter == null)
                continue;
            var (shown, bone) = (filter.Transform, filter.Transform);
            while (bone is not null && !bones.Contains(bone))
                bone = bone.Parent;
            if (bone is null)
                continue;
            var part = SceneObject.Create(filter.Object.Name, figure.BodyData.PartBones[Array.IndexOf(bones, bone)].Object);
            part.Transform.LocalPosition = bone.ToLocal(shown.Position);
            part.Transform.LocalRotation = Quaternion.Conjugate(bone.Rotation) * shown.Rotation;
            part.Transform.LocalScale = shown.Scale / bone.Scale;
            part.Add(new MeshFilter { Mesh = filter.Mesh });
            part.Add(new MeshRenderer { SharedMaterial = MaterialLoader.Current!.CubeModelMaterial });
        }
        var shadow = figure.AvatarBlobShadowController;
        shadow.Enabled = false;
        shadow.ScaleShadow(1);
        shadow.BlobProjector.Material.Color = Color.Black.WithAlpha(0.45f);
        shadow.BlobProjector.Enabled = true;
    }

    /// <summary>As many pixels as the picture has on this screen.</summary>
    void FitPicture(Camera eye)
    {
        var size = Picture!.Rect.Size * (Object.GetAbove<Canvas>()?.Scale ?? 1);
        int width = (int)MathF.Round(size.X), height = (int)MathF.Round(size.Y);
        if (width <= 0 || height <= 0 || eye.Target.OrNone() is { } present && present.Width == width && present.Height == height)
            return;
        eye.Target.OrNone()?.Return();
        Picture.Texture = eye.Target = RenderTexture.Take(width, height, depthBits: 16, samples: 2);
        Picture.Enabled = isOutdated = true;
    }

    void Clear()
    {
        camera.OrNone()?.Target.OrNone()?.Return();
        stage.OrNone()?.Destroy();
        (stage, figure, camera) = (null, null, null);
    }
}
