/*
 * Sets up a lawn with a flying camera and lets the Line component fill it with bodies once it
 * starts. The front row shows one standing body from five sides. Behind it, each movement has a
 * row of its own, with one body playing it and eight frozen at successive moments. Build and Line
 * both work out the rows from RowDepth and Movements.All, so the camera's places fit only while
 * the two agree.
 */
using Pavuro.Client.Avatar;
using Pavuro.Cubes;

namespace Pavuro.Content;

/// <summary>Players' bodies: from all sides, and every movement, once as it is and once taken apart into its moments.</summary>
static class AvatarsScene
{
    const int Moments = 8;
    const float Apart = 1.9f, RowDepth = 6;

    internal static IEnumerable<SceneObject> Build()
    {
        // The lawn brings a camera of its own, which is left out because a flying one replaces it
        // below.
        foreach (var thing in Daylight.Lawn())
            if (thing.Name != "Camera")
                yield return thing;
        var places = new List<(Vector3, float, float)> { (new(0, 1.6f, -8.5f), 4, 0), (new(-2.8f, 1.6f, -3.6f), 6, 0), (new(0.2f, 1.6f, -3.6f), 6, 0) };
        // One place per movement, 11.5 before its row: row 0 stands at z = 6 and is seen from z =
        // -5.5.
        for (int row = 0; row < Movements.All.Length; row++)
            places.Add((new(0, 2.4f, RowDepth * (row + 1) - 11.5f), 8, 0));
        yield return new SceneObject("Camera") { Components = { new Camera { Far = 300, FieldOfView = 50 }, new AudioListener(), new FlyingCamera { Places = [.. places] } } };
        yield return new SceneObject("Figures")
        {
            Components = { new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-128") }, new Line() },
        };
    }

    sealed class Line : Component
    {
        LoneBodies bodies = null!;

        protected override void Start()
        {
            // The bodies take their material from the MaterialLoader on this same object, so both
            // components must stay together.
            bodies = new(new() { CubeModelMaterial = Get<MaterialLoader>()!.CubeModelMaterial });
            float[] turns = [180, 150, 90, 0, 215];
            for (int i = 0; i < turns.Length; i++)
                Stand(new((i - 2) * Apart * 1.4f, 0, 0), turns[i]);
            for (int row = 0; row < Movements.All.Length; row++)
            {
                var clip = Movements.All[row];
                float z = RowDepth * (row + 1);
                // The moving body stands at x = -8.55, one step left of the first frozen one at
                // -6.65.
                Stand(new(-Apart * (Moments / 2 + 0.5f), 0, z), 90).Play(clip.Name);
                // Movements that don't loop are sampled over their first second at most.
                float length = clip.Loops ? clip.Length : MathF.Min(clip.Length, 1);
                for (int i = 0; i < Moments; i++)
                {
                    var moment = Stand(new((i - Moments / 2 + 0.5f) * Apart, 0, z), 90);
                    moment.Play(clip.Name);
                    // Speed 0 holds the body at its moment. For a length of 0.8 the times are 0,
                    // 0.1 and so on up to 0.7; the end itself is left out, which in a loop would
                    // repeat the start.
                    var state = moment[clip.Name]!;
                    (state.Time, state.Speed) = (length * i / Moments, 0);
                }
            }
        }

        AnimationPlayer Stand(Vector3 place, float yaw)
        {
            var body = bodies.Stand();
            body.Transform.SetPose(place, Rotations.FromAngles(0, yaw, 0));
            return body.BoneAnimation.AvatarAnimation;
        }
    }
}
