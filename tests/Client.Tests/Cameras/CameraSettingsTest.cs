using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.Tests.World;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cameras;

public sealed class CameraSettingsTest : IDisposable
{
    readonly RunningGame run = new();
    readonly List<float> told = [];

    public void Dispose() => run.Dispose();

    [Fact]
    public void The_worlds_distance_reaches_every_camera_that_comes_until_the_object_goes()
    {
        run.Join();
        run.Frames(3);
        var type = QBGameControllerBase.Game.GameType;
        MainCameraManager.UnRegisterCameraWithSettings(type);
        var settings = Create(4);
        settings.Initialize();
        Assert.Empty(told);

        Change(new Camera(told));
        settings.Data!["distanceToAvatar"] = 6f;
        settings.OnDataUpdate();
        Change(new Camera(told));
        Assert.Equal([4, 6, 6], told);

        var preview = Create(9);
        preview.InventoryInitialize();
        preview.OnDataUpdate();
        preview.Destroy();
        Assert.Equal(3, told.Count);

        settings.Destroy();
        Assert.Equal(5, told[^1]);
        Change(new Camera(told));
        Assert.Equal(4, told.Count);

        void Change(ICameraSettings camera)
        {
            MainCameraManager.UnRegisterCameraWithSettings(type);
            MainCameraManager.RegisterCameraWithSettings(type, camera);
        }
    }

    static QBCameraSettings Create(float distance) =>
        new(Records.Of(900_000 + (int)distance, type: WorldObjectType.CameraSettings,
            data: new() { ["distanceToAvatar"] = distance }), Records.Nobody);

    sealed class Camera(List<float> told) : ICameraSettings
    {
        public void UpdateFromCameraSettings(DataDictionary data) => told.Add((float)data["distanceToAvatar"]!);

        public void SetDefaultSettings() => told.Add(5);

        public void ScaleCameraValues(float scale) { }
    }
}
