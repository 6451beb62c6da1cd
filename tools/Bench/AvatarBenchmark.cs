/*
 * Measures the time and the allocated bytes of a frame with a crowd of moving avatars. Each case
 * calls Gather once to build the scene and then returns a function that runs frames through Frame.
 * Gather also runs the first 60 frames and checks that enough of the crowd is visible, so neither
 * is part of the returned functions. The Walker components move the avatars during these frames.
 */
using System.Numerics;
using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Bench;

/// <summary>A hundred visible avatars that walk about, with bodies, limbs, names, and three accessories each.</summary>
public sealed class AvatarBenchmark : IBenchmark
{
    public IEnumerable<BenchmarkCase> Cases =>
    [
        BenchmarkCase.Milliseconds("avatar.crowd_100_ms", () =>
        {
            var driver = Gather();
            return () => Frame(driver);
        }),
        new("avatar.crowd_100_bytes", "bytes", () =>
        {
            var driver = Gather();
            return () =>
            {
                // The result is the average per frame. Only allocations of the current thread
                // count, so work on other threads doesn't show up here.
                const int Frames = 60;
                long before = GC.GetAllocatedBytesForCurrentThread();
                for (int i = 0; i < Frames; i++)
                    Frame(driver);
                return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames;
            };
        }),
    ];

    /// <summary>
    /// Makes the driver current just for this frame and clears it afterwards, so each case draws
    /// with the driver that its own Gather returned.
    /// </summary>
    static void Frame(GraphicsDevice driver)
    {
        GraphicsDevice.Current = driver;
        Loop.Frame(1 / 60f);
        GraphicsDevice.Current = null;
    }

    static GraphicsDevice Gather()
    {
        const int Players = 100;
        Scenes.Clear();
        var driver = SilentDriver.Start();
        SceneObject.Create("Sun").Add(new Light { Kind = LightKind.Directional }).Transform.LocalAngles = new(50, 30, 0);
        var camera = SceneObject.Create("Camera").Add(new Camera { Far = 300 });
        camera.Transform.SetPose(new(0, 12, -24), Rotations.FromAngles(18, 0, 0));
        var materials = SceneObject.Create("Materials").Add(new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-64") });
        var bodies = new OfflineBodies(new() { CubeModelMaterial = materials.CubeModelMaterial });
        var players = new List<SceneObject>();
        for (int i = 0; i < Players; i++)
        {
            var place = SceneObject.Create("Player");
            players.Add(place);
            // Ten walkers stand in each row, 3 units apart: player 37 gets x = 7 * 3 - 15 = 6 and
            // z = 3 * 3 = 9.
            place.Add(new Walker { Body = bodies.Stand(place), Home = new(i % 10 * 3 - 15, 0, i / 10 * 3), Name = $"Player {i}" });
        }
        // The looks are registered under their paths before the avatars put on accessories with
        // these paths.
        foreach (var kind in AccessoryKinds.All)
            AccessoryLoader.Add(kind.Path, kind.Look);
        // Each player wears one accessory per slot, and the kinds take turns: with 4 kinds for a
        // slot, player 6 wears the one at index 2. Every slot needs at least one kind, because the
        // remainder by zero throws.
        for (int i = 0; i < Players; i++)
            players[i].GetBelow<BodyAccessories>()!.Wear(Enum.GetValues<AccessorySlotType>().Select(slot =>
            {
                var kinds = AccessoryKinds.All.Where(kind => kind.Slot == slot).ToArray();
                var kind = kinds[i % kinds.Length];
                return new WornAccessory(kind.Number, slot, 0, 1, kind.Path);
            }));
        // One simulated second, so that the walkers have started and moved before their visible
        // parts are counted.
        for (int i = 0; i < 60; i++)
            Frame(driver);
        // Expects 8 visible parts per player on average, 800 in all. Without this check, a crowd
        // outside the camera's view would give a good but meaningless result.
        if (players.Sum(player => player.GetAllBelow<MeshRenderer>().Count(part => part.IsVisible)) < 8 * Players)
            throw new InvalidDataException("Some avatars are out of view.");
        return driver;
    }

    /// <summary>Runs in a circle and looks around.</summary>
    sealed class Walker : Component
    {
        /// <summary>
        /// Set in Start, which must run before Update and LateUpdate use it.
        /// </summary>
        AvatarLimbManagerRemote limbs = null!;

        public required QBBodyObject Body { get; init; }

        public required Vector3 Home { get; init; }

        public required string Name { get; init; }

        protected internal override void Start()
        {
            Body.BoneAnimation.Attach(null, isLocal: true);
            Body.BoneAnimation.StartAnimation("Walk", 0);
            limbs = new(Transform, Body, null, null);
            var plate = AvatarTemplates.Plate().Object.Copy(Object).Get<AvatarNameplate>()!;
            (plate.Name, plate.Level, plate.Health) = (Name, 7, 80);
        }

        protected internal override void Update()
        {
            // The circle has a radius of 2 and takes 2π / 4, about 1.6 seconds. Home.X shifts the
            // phase, so neighbours in a row aren't in step. The direction (cos, 0, -sin) is the
            // derivative of the position, so the avatar faces where it goes.
            var (sin, cos) = MathF.SinCos(Time.Now * 4 + Home.X);
            Transform.SetPose(Home + new Vector3(sin, 0, cos) * 2, Rotations.Look(new(cos, 0, -sin)));
            limbs.UpdateHeadRotationRemotely(sin * 40, cos * 20);
        }

        protected internal override void LateUpdate() => limbs.UpdateLimbRotations(Transform.Forward);
    }
}
