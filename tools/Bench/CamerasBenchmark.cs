/*
 * Measures 1000 updates of the third-person camera while its target moves over rolling terrain.
 * The setup shows the terrain, copies the camera templates and hands them a Walker, which stands
 * in for a real avatar. The measured function only moves the walker and updates the camera
 * manager.
 */
using System.Numerics;
using Pavuro.Client.Cameras;
using Pavuro.Content;
using Pavuro.Engine;

namespace Pavuro.Bench;

/// <summary>The cost of a camera that follows an avatar over terrain.</summary>
public sealed class CamerasBenchmark : IBenchmark
{
    const int Frames = 1000;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        BenchmarkCase.Milliseconds("cameras.follow_1000_frames_ms", () =>
        {
            var terrain = new RollingTerrain();
            var world = new OfflineCubeWorld();
            world.Show(new(world.Inventory, 1, 1, 1, terrain.Data()), 1);
            var manager = CameraTemplates.MainCamera().Copy().Get<MainCameraManager>()!;
            var cameras = CameraTemplates.Desktop().Copy().Get<PlayCameras>()!;
            var walker = new Walker();
            cameras.Initialize(walker);
            cameras.SetCamera(CameraType.ThirdPerson);
            // Looks up from below, where the ground is always in the way.
            walker.Transform.Rotation = Rotations.FromAngles(-40, 0, 0);
            // Comes after the choice of the camera and the rotation of the walker, so the camera
            // is reset with both in place.
            manager.CurrentCamera!.Reset();
            return () =>
            {
                for (int i = 0; i < Frames; i++)
                {
                    // Each run starts again at 0 and ends at 49.95, so all runs cover the same
                    // ground.
                    float x = i * 0.05f;
                    walker.Transform.Position = new(x, terrain.HeightAt(x, 0) + 0.5f, 0);
                    manager.UpdateCamera();
                }
            };
        }),
    ];

    sealed class Walker : IFollowedAvatar
    {
        public int Id => -1;

        public Transform Transform { get; } = SceneObject.Create("Walker").Transform;

        /// <summary>
        /// Matches the movement in the benchmark at 60 frames per second: 0.05 * 60 = 3 units along
        /// X.
        /// </summary>
        public Vector3 VelocityRelative => new(3, 0, 0);

        public void SetTransparency(float factor)
        {
        }
    }
}
