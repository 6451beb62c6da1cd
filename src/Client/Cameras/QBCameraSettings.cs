using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>Lets the world's builder set the distance between cameras and avatars. A world has at most one of these objects.</summary>
[Kind(WorldObjectType.CameraSettings)]
public sealed class QBCameraSettings(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    bool isPreview;

    static ICameraSettings? Receiver =>
        QBGameControllerBase.GameOrNull is { } game && MainCameraManager.HasSetting(game.GameType)
            ? MainCameraManager.GetSettings(game.GameType)
            : null;

    public override void Initialize()
    {
        base.Initialize();
        // Each new avatar has its own camera.
        MainCameraManager.OnCameraSettingAdded += Apply;
        Apply();
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        isPreview = true;
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        Apply();
    }

    public override void Destroy()
    {
        MainCameraManager.OnCameraSettingAdded -= Apply;
        if (!isPreview)
            Receiver?.SetDefaultSettings();
        base.Destroy();
    }

    void Apply()
    {
        if (!isPreview && Data is { } data)
            Receiver?.UpdateFromCameraSettings(data);
    }
}

/// <summary>A camera that follows the settings of the world's builder.</summary>
public interface ICameraSettings
{
    void UpdateFromCameraSettings(DataDictionary data);

    void SetDefaultSettings();

    /// <summary>Adjusts the camera to the avatar's new size.</summary>
    void ScaleCameraValues(float scale);
}
