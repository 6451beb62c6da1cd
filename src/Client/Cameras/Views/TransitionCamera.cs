namespace Pavuro.Client.Cameras;

/// <summary>Moves the view from its previous pose to the new camera.</summary>
public sealed class TransitionCamera : QBCameraBase
{
    float fieldOfView = 60;
    float time = 5;
    bool superSoft;
    Vector3 prevCameraPosition;
    Quaternion prevCameraRotation = Quaternion.Identity;

    /// <summary>The field of view at the start.</summary>
    public override float FieldOfView => fieldOfView;

    /// <summary>From 0 to 1 (finished).</summary>
    public float TransitionPercentage { get; private set; } = 1;

    public override CameraType CameraType => CameraType.TransitionCamera;

    /// <summary>Starts a transition. A soft one starts fast and slows down, others have constant speed.</summary>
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
        // Otherwise the field of view would stay where the transition stopped.
        if (Manager.CurrentCamera.OrNull() is { } camera)
            Manager.FieldOfView = camera.FieldOfView;
    }

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        if (TransitionPercentage >= 1 || camController.CurCamera.OrNull() is not { } camera)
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

    /// <summary>The remaining fraction of the distance, if each tuned frame covers the same fraction of the rest as of the time.</summary>
    double SoftRest(float percentage)
    {
        double frames = time / TunedFrame.Seconds, now = percentage * frames, rest = 1;
        for (int frame = 1; rest > 0 && frame < now + 1; frame++)
            rest *= Math.Pow(Math.Max(0, 1 - frame / frames), Math.Min(1, now + 1 - frame));
        return rest;
    }
}
