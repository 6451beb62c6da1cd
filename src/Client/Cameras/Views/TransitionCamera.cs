namespace Pavuro.Client.Cameras;

/// <summary>Leads the view from where it was to the camera that took over.</summary>
public sealed class TransitionCamera : QBCameraBase
{
    float fieldOfView = 60;
    float time = 5;
    bool superSoft;
    Vector3 prevCameraPosition;
    Quaternion prevCameraRotation = Quaternion.Identity;

    /// <summary>Where the field of view started.</summary>
    public override float FieldOfView => fieldOfView;

    /// <summary>From 0 to 1, when it is over.</summary>
    public float TransitionPercentage { get; private set; } = 1;

    public override CameraType CameraType => CameraType.TransitionCamera;

    /// <summary>Soft: the view hurries off and comes to rest slowly, instead of moving evenly.</summary>
    public void InitTransition(float transitionTime, bool soft)
    {
        var view = Manager.ProtectedTransform;
        (prevCameraPosition, prevCameraRotation, fieldOfView) = (view.Position, view.Rotation, Manager.FieldOfView);
        Transform.SetPose(prevCameraPosition, prevCameraRotation);
        (time, superSoft, TransitionPercentage) = (transitionTime, soft, 0);
    }

    public void AbortTransition()
    {
        if (TransitionPercentage >= 1)
            return;
        TransitionPercentage = 1;
        // Nobody else would lead it there any more.
        if (Manager.CurrentCamera.OrNone() is { } camera)
            Manager.FieldOfView = camera.FieldOfView;
    }

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        if (TransitionPercentage >= 1 || camController.CurCamera.OrNone() is not { } camera)
            return;
        float before = TransitionPercentage;
        TransitionPercentage = time > 0 ? MathF.Min(before + Time.Delta / time, 1) : 1;
        var (position, rotation, share) = superSoft
            ? (Transform.Position, Transform.Rotation, SoftShare(before))
            : (prevCameraPosition, prevCameraRotation, TransitionPercentage);
        var (start, end) = (Rotations.ToAngles(rotation), Rotations.ToAngles(camera.Transform.Rotation));
        Transform.SetPose(
            Vectors.Slerp(position, camera.Transform.Position, share),
            Rotations.FromAngles(Numbers.LerpAngle(start.X, end.X, share), Numbers.LerpAngle(start.Y, end.Y, share), 0));
        Manager.FieldOfView = Numbers.Lerp(fieldOfView, camera.FieldOfView, TransitionPercentage);
        base.UpdateCamera(camController, targetTransform);
    }

    float SoftShare(float before)
    {
        double left = SoftRest(before);
        return TransitionPercentage >= 1 || left <= 0 ? 1 : (float)(1 - SoftRest(TransitionPercentage) / left);
    }

    /// <summary>How much of the way is left when each tuned frame goes on by as large a share of the rest as time has passed.</summary>
    double SoftRest(float percentage)
    {
        double frames = time / TunedFrame.Seconds, now = percentage * frames, rest = 1;
        for (int frame = 1; rest > 0 && frame < now + 1; frame++)
            rest *= Math.Pow(Math.Max(0, 1 - frame / frames), Math.Min(1, now + 1 - frame));
        return rest;
    }
}
