namespace Pavuro.Client.Cameras;

/// <summary>A camera that follows what the world's builder set.</summary>
public interface ICameraSettings
{
    void UpdateFromCameraSettings(DataDictionary data);

    void SetDefaultSettings();

    /// <summary>The avatar has grown or shrunk to this size.</summary>
    void ScaleCameraValues(float scale);
}
