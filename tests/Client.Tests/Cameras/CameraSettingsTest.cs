/*
 * Checks how a camera settings object in the world reaches the camera registered for the game
 * type, whichever of the two comes first. A fake camera writes each distance it is told into a
 * shared list, with 5 standing for the default, so the list shows the order of calls across
 * several cameras.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.Tests.World;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cameras;

public sealed class CameraSettingsTest : IDisposable
{
    readonly RunningGame run = new();
    readonly List<float> distances = [];

    public void Dispose() => run.Dispose();

    [Fact]
    public void CameraSettings_NewCameraOrRemoved_AppliesDistanceOrDefault()
    {
        run.Join();
        run.Frames(3);
        var type = QBGameControllerBase.Game.GameType;
        // Takes away the camera registered so far, so that the settings start without one and must
        // wait for it.
        MainCameraManager.UnRegisterCameraWithSettings(type);
        var settings = Create(4);
        settings.Initialize();
        Assert.Empty(distances);

        Change(new Camera(distances));
        settings.Data!["distanceToAvatar"] = 6f;
        settings.OnDataUpdate();
        Change(new Camera(distances));
        // A new camera gets the default first and then the settings in force: 5 and 4, then 6 from
        // the update, then 5 and 6 for the second camera.
        Assert.Equal([5, 4, 6, 5, 6], distances);

        var preview = Create(9);
        // An object set up for the inventory must not touch the camera, even when it is updated or
        // destroyed.
        preview.InventoryInitialize();
        preview.OnDataUpdate();
        preview.Destroy();
        Assert.Equal(5, distances.Count);

        settings.Destroy();
        Assert.Equal(5, distances[^1]);

        // Builders remove them while they fly, and then playtest with the same camera as before.
        var (camera, removed) = (new Camera(distances), Create(7));
        removed.Initialize();
        Change(camera);
        Assert.Equal(7, distances[^1]);
        // The settings are destroyed while no camera is registered, so the same camera must get
        // the default when it returns.
        MainCameraManager.UnRegisterCameraWithSettings(type);
        removed.Destroy();
        Change(camera);
        Assert.Equal(5, distances[^1]);

        void Change(ICameraSettings camera)
        {
            MainCameraManager.UnRegisterCameraWithSettings(type);
            MainCameraManager.RegisterCameraWithSettings(type, camera);
        }
    }

    /// <summary>
    /// The distance is part of the id, 900004 for 4, which keeps the objects apart.
    /// </summary>
    static QBCameraSettings Create(float distance) =>
        new(Records.Of(900_000 + (int)distance, type: WorldObjectType.CameraSettings,
            data: new() { ["distanceToAvatar"] = distance }), Records.Nobody);

    sealed class Camera(List<float> distances) : ICameraSettings
    {
        public void UpdateFromCameraSettings(DataDictionary data) => distances.Add((float)data["distanceToAvatar"]!);

        public void SetDefaultSettings() => distances.Add(5);

        public void ScaleCameraValues(float scale) { }
    }
}
