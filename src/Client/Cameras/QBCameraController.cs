namespace Pavuro.Client.Cameras;

/// <summary>The cameras of one avatar, and which of them show the world.</summary>
public sealed partial class QBCameraController
{
    CameraStack cameraStack = new([]);

    /// <summary>The camera that shows the world; none while the stack is empty.</summary>
    public QBCameraBase? CurCamera => cameraStack.CurCamera;

    public void Initialize(IEnumerable<QBCameraBase> cameraBases) => cameraStack = new(cameraBases);

    /// <summary>The set's camera of exactly this class.</summary>
    public T? GetCamera<T>() where T : QBCameraBase => cameraStack.GetCamera<T>();

    public void Activate() => cameraStack.Activate();

    public void Deactivate() => cameraStack.Deactivate();

    public void Respawn() => CurCamera.OrNone()?.Reset();

    /// <summary>Clears the stack for this camera.</summary>
    public void SetCamera(CameraType cameraType) => SetCamera(cameraStack[cameraType]);

    /// <inheritdoc cref="SetCamera(CameraType)"/>
    public void SetCamera(QBCameraBase cameraBase) => cameraStack.SetCamera(this, cameraBase);

    public void PushCamera(CameraType cameraType) => PushCamera(cameraStack[cameraType]);

    public void PushCamera(QBCameraBase cameraBase) => cameraStack.PushCamera(this, cameraBase);

    /// <summary>Takes it off the stack, wherever it is there.</summary>
    public void RemoveCamera(CameraType cameraType) => RemoveCamera(cameraStack[cameraType]);

    /// <inheritdoc cref="RemoveCamera(CameraType)"/>
    public void RemoveCamera(QBCameraBase cameraBase) => cameraStack.RemoveCamera(this, cameraBase);

    public void UpdateCamera(ProtectedTransform protectedTransform) => cameraStack.UpdateCamera(this, protectedTransform);
}
