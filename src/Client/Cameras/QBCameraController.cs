namespace Pavuro.Client.Cameras;

/// <summary>The cameras of one avatar, and the stack of those in use.</summary>
public sealed partial class QBCameraController
{
    CameraStack cameraStack = new([]);

    /// <summary>The camera that shows the world; null while the stack is empty.</summary>
    public QBCameraBase? CurCamera => cameraStack.CurCamera;

    public void Initialize(IEnumerable<QBCameraBase> cameraBases) => cameraStack = new(cameraBases);

    /// <summary>Gets the set's camera of exactly this class.</summary>
    public T? GetCamera<T>() where T : QBCameraBase => cameraStack.GetCamera<T>();

    public void Activate() => cameraStack.Activate();

    public void Deactivate() => cameraStack.Deactivate();

    public void Respawn() => CurCamera.OrNull()?.Reset();

    /// <summary>Replaces the whole stack with this camera.</summary>
    public void SetCamera(CameraType cameraType) => SetCamera(cameraStack[cameraType]);

    /// <inheritdoc cref="SetCamera(CameraType)"/>
    public void SetCamera(QBCameraBase cameraBase) => cameraStack.SetCamera(this, cameraBase);

    public void PushCamera(CameraType cameraType) => PushCamera(cameraStack[cameraType]);

    public void PushCamera(QBCameraBase cameraBase) => cameraStack.PushCamera(this, cameraBase);

    /// <summary>Removes a camera from any position of the stack.</summary>
    public void RemoveCamera(CameraType cameraType) => RemoveCamera(cameraStack[cameraType]);

    /// <inheritdoc cref="RemoveCamera(CameraType)"/>
    public void RemoveCamera(QBCameraBase cameraBase) => cameraStack.RemoveCamera(this, cameraBase);

    public void UpdateCamera(ProtectedTransform protectedTransform) => cameraStack.UpdateCamera(this, protectedTransform);
}
