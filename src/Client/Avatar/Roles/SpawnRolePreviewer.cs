using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>
/// Renders a copy of an avatar that idles or walks on the spot. Walking previews are drawn in every frame, the others alternate.
/// </summary>
public sealed class SpawnRolePreviewer : Previewer
{
    /// <summary>Who is grey still has a breath of his colours.</summary>
    const float Grey = 0.7f;

    /// <summary>Metres over the ground up to which a figure reaches without a hat, as it walks.</summary>
    const float UsualHeight = 2;

    /// <summary>Of width to height: in narrower pictures the figure is smaller, so that nothing of it is cut off.</summary>
    const float LeastAspect = 0.72f;

    const LayerFlags Everything = (LayerFlags)~0;

    const string Idle = "Idle", Walk = "Walk";

    /// <summary>In parts of the usual pace.</summary>
    const float WalkSpeed = 0.7f;

    /// <summary>Milliseconds by which movements have begun already, and over which those of several figures are spread.</summary>
    const int Ahead = 500, Spread = 80_000;

    static readonly Vector3 studio = new(500, 1000, 0);

    QBBodyObject? figure;
    float hatHeight;
    bool isOutdated;

    /// <summary>From between the figure's feet, before it.</summary>
    public Vector3 CameraOffset { get; set; } = new(0, 1.5f, -6);

    /// <summary>What the camera looks at; the middle of the figure unless told otherwise.</summary>
    public Vector3 Aim { get; set; } = new(0, 0.97f, 0);

    public float FieldOfView { get; set; } = 23;

    /// <summary>Nearly without colours.</summary>
    public bool IsGrey
    {
        get;
        set
        {
            isOutdated |= field != value;
            field = value;
            Camera.OrNone()?.Greyness = value ? Grey : 0;
        }
    }

    public bool IsWalking { get; private set; }

    protected override PreviewGroup Group => SessionState.Get<Kept>().Group;

    /// <summary>Shows a copy of what has a body in it or is one; nothing for anything else.</summary>
    /// <param name="team">In whose colours, if it wears a team's; none for those that it has.</param>
    public void Show(SceneObject? source, QBTeam team = QBTeam.None)
    {
        Clear();
        Picture.Enabled = false;
        if (source.OrNone()?.GetBelow<QBBodyObject>(includeInactive: true) is not { } body)
            return;
        SetStage(studio, FieldOfView);
        Stage!.SetActive(IsActiveAndEnabled);
        figure = Figurant.Of(body, Stage, team: team);
        figure.Transform.LocalRotation = Rotations.FromAngles(0, 180, 0);
        Studio.Hide(figure.Transform, Everything);
        Camera!.Greyness = IsGrey ? Grey : 0;
        Camera.Transform.LocalPosition = CameraOffset;
        Camera.Transform.LookAt(studio + Aim);
        hatHeight = 0;
        StartInactiveAnimation();
    }

    /// <summary>Makes the avatar walk on the spot.</summary>
    public void StartActiveAnimation()
    {
        if (figure == null)
            return;
        IsWalking = true;
        figure.BoneAnimation.FallBackWalkSpeed = WalkSpeed;
        figure.BoneAnimation.StartAnimation(Walk, QBNetworkGame.ServerTimeInMilliSeconds - Ahead);
    }

    /// <summary>Does something else from now on.</summary>
    public void StartAnimation(string name) =>
        figure.OrNone()?.BoneAnimation.StartAnimation(name, QBNetworkGame.ServerTimeInMilliSeconds - Ahead);

    /// <summary>It stands about, each in its own time.</summary>
    public void StartInactiveAnimation()
    {
        IsWalking = false;
        figure.OrNone()?.BoneAnimation.StartAnimation(Idle, QBNetworkGame.ServerTimeInMilliSeconds - Ahead - Random.Shared.Next(Spread));
    }

    protected override void LateUpdate()
    {
        if (Camera.OrNone() is not { } eye)
            return;
        // Hats can come later than their heads.
        if (FitPicture() || eye.Target.OrNone() is not null && figure!.Accessories.HatHeight != hatHeight)
            Frame(eye);
        if (eye.Target.OrNone() is null || !isOutdated && !IsWalking && !Group.IsTurnOf(this))
            return;
        isOutdated = false;
        Studio.Draw(eye, figure!.Transform, Everything);
    }

    /// <summary>The whole figure is in the picture with its hat; portraits stay as they are.</summary>
    void Frame(Camera eye)
    {
        isOutdated = true;
        hatHeight = figure!.Accessories.HatHeight;
        float narrowness = LeastAspect * eye.Target!.Height / eye.Target.Width, distance = Vector3.Distance(CameraOffset, Aim),
            half = distance * MathF.Tan(float.DegreesToRadians(FieldOfView) / 2) * MathF.Max(1, narrowness), top = Aim.Y + half,
            missing = top < UsualHeight ? 0 : MathF.Max(0, UsualHeight + hatHeight - top) / 2;
        eye.FieldOfView = float.RadiansToDegrees(2 * MathF.Atan((half + missing) / distance));
        eye.Transform.LookAt(studio + Aim + new Vector3(0, missing, 0));
    }

    protected override void Clear()
    {
        base.Clear();
        figure = null;
    }

    sealed class Kept
    {
        public readonly PreviewGroup Group = new(drawnPerFrame: 2);
    }
}
