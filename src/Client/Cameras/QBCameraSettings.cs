using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>By this object a world's builder sets how far the camera stands from the avatars. A world holds one at most.</summary>
[Kind(WorldObjectType.CameraSettings)]
public sealed class QBCameraSettings(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    bool isPreview;

    static ICameraSettings? Receiver =>
        QBGameControllerBase.GameOrNone is { } game && MainCameraManager.HasSetting(game.GameType)
            ? MainCameraManager.GetSettings(game.GameType)
            : null;

    public override void Initialize()
    {
        base.Initialize();
        // Each new avatar brings a camera of its own.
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

/// <summary>A camera that follows what the world's builder set.</summary>
public interface ICameraSettings
{
    void UpdateFromCameraSettings(DataDictionary data);

    void SetDefaultSettings();

    /// <summary>The avatar has grown or shrunk to this size.</summary>
    void ScaleCameraValues(float scale);
}
