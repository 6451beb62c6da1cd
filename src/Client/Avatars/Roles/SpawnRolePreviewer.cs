using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Renders a copy of an avatar that idles or walks on the spot. Walking previews are drawn in every frame, the others alternate.
/// </summary>
public sealed class SpawnRolePreviewer : Previewer
{
    /// <summary>Amount by which colors are reduced in gray previews. A little color remains.</summary>
    const float Gray = 0.7f;

    /// <summary>Height in meters of a walking avatar without a hat.</summary>
    const float UsualHeight = 2;

    /// <summary>Minimum ratio of width to height. In narrower images the avatar is smaller, so that it isn't cut off.</summary>
    const float MinAspect = 0.72f;

    const LayerFlags Everything = (LayerFlags)~0;

    const string Idle = "Idle", Walk = "Walk";

    /// <summary>Relative to the normal walking speed.</summary>
    const float WalkSpeed = 0.7f;

    /// <summary>
    /// In milliseconds: how long animations have already been playing, and the range over which those of several avatars are distributed.
    /// </summary>
    const int Ahead = 500, Spread = 80_000;

    static readonly Vector3 studio = new(500, 1000, 0);

    QBBodyObject? avatar;
    float hatHeight;
    bool isOutdated;

    /// <summary>Relative to the point between the avatar's feet.</summary>
    public Vector3 CameraOffset { get; set; } = new(0, 1.5f, -6);

    /// <summary>The point that the camera looks at; by default the center of the avatar.</summary>
    public Vector3 Aim { get; set; } = new(0, 0.97f, 0);

    public float FieldOfView { get; set; } = 23;

    /// <summary>Whether the preview has almost no color.</summary>
    public bool IsGray
    {
        get;
        set
        {
            isOutdated |= field != value;
            field = value;
            Camera.OrNull()?.Grayness = value ? Gray : 0;
        }
    }

    public bool IsWalking { get; private set; }

    protected override PreviewGroup Group => SessionState.Get<PerSession>().Group;

    /// <summary>Shows a copy of an object that is or contains a body. Shows nothing for other objects.</summary>
    /// <param name="team">The team color to use if the avatar wears one; None for its current color.</param>
    public void Show(SceneObject? source, QBTeam team = QBTeam.None)
    {
        Clear();
        Picture.Enabled = false;
        if (source.OrNull()?.GetBelow<QBBodyObject>(includeInactive: true) is not { } body)
            return;
        SetStage(studio, FieldOfView);
        Stage!.SetActive(IsActiveAndEnabled);
        avatar = AvatarDouble.Of(body, Stage, team: team);
        avatar.Transform.LocalRotation = Rotations.FromAngles(0, 180, 0);
        Studio.Hide(avatar.Transform, Everything);
        Camera!.Grayness = IsGray ? Gray : 0;
        Camera.Transform.LocalPosition = CameraOffset;
        Camera.Transform.LookAt(studio + Aim);
        hatHeight = 0;
        StartInactiveAnimation();
    }

    /// <summary>Makes the avatar walk on the spot.</summary>
    public void StartActiveAnimation()
    {
        if (avatar == null)
            return;
        IsWalking = true;
        avatar.BoneAnimation.FallBackWalkSpeed = WalkSpeed;
        avatar.BoneAnimation.StartAnimation(Walk, QBNetworkGame.ServerTimeInMilliSeconds - Ahead);
    }

    /// <summary>Switches to another animation.</summary>
    public void StartAnimation(string name) =>
        avatar.OrNull()?.BoneAnimation.StartAnimation(name, QBNetworkGame.ServerTimeInMilliSeconds - Ahead);

    /// <summary>Makes the avatar stand still, with a random start time.</summary>
    public void StartInactiveAnimation()
    {
        IsWalking = false;
        avatar.OrNull()?.BoneAnimation.StartAnimation(Idle, QBNetworkGame.ServerTimeInMilliSeconds - Ahead - Random.Shared.Next(Spread));
    }

    protected override void LateUpdate()
    {
        if (Camera.OrNull() is not { } eye)
            return;
        // Hats can load later than the head.
        if (FitPicture() || eye.Target.OrNull() is not null && avatar!.Accessories.HatHeight != hatHeight)
            Frame(eye);
        if (eye.Target.OrNull() is null || !isOutdated && !IsWalking && !Group.IsTurnOf(this))
            return;
        isOutdated = false;
        Studio.Draw(eye, avatar!.Transform, Everything);
    }

    /// <summary>Makes the whole avatar with its hat fit into the image. Portraits stay unchanged.</summary>
    void Frame(Camera eye)
    {
        isOutdated = true;
        hatHeight = avatar!.Accessories.HatHeight;
        float narrowness = MinAspect * eye.Target!.Height / eye.Target.Width, distance = Vector3.Distance(CameraOffset, Aim),
            half = distance * MathF.Tan(float.DegreesToRadians(FieldOfView) / 2) * MathF.Max(1, narrowness), top = Aim.Y + half,
            missing = top < UsualHeight ? 0 : MathF.Max(0, UsualHeight + hatHeight - top) / 2;
        eye.FieldOfView = float.RadiansToDegrees(2 * MathF.Atan((half + missing) / distance));
        eye.Transform.LookAt(studio + Aim + new Vector3(0, missing, 0));
    }

    protected override void Clear()
    {
        base.Clear();
        avatar = null;
    }

    sealed class PerSession
    {
        public readonly PreviewGroup Group = new(drawnPerFrame: 2);
    }
}
