/*
 * Builds a lawn with rows of avatars, each wearing one accessory, and plays the same movements on
 * all of them. Build yields the lawn, a flying camera with a place for each row, and an object
 * with the Wearers. These create and dress the bodies at the start and then choose the movement
 * from the clock in every late update. They need the MaterialLoader on the same object, since they
 * take the cubes' material from it.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>All accessories, each on its own avatar. All avatars stand, walk, jump, swim, fall down and wave in turn.</summary>
static class AccessoriesScene
{
    const int Columns = 6;
    const float Apart = 2.2f, RowDepth = 9;

    /// <summary>
    /// Names that are also EmoteTypes are played as emotes, the others as animations of the body.
    /// </summary>
    static readonly string[] movements = ["Idle", "Walk", "Jump", "Swim", "Dead", "Idle", "Wave", "Nod", "Shake"];

    internal static IEnumerable<SceneObject> Build()
    {
        // The lawn's own camera is left out, because the scene brings one with places.
        foreach (var thing in Daylight.Lawn())
            if (thing.Name != "Camera")
                yield return thing;
        // Rounded up, so a last row that isn't full gets a place too: 13 kinds give (13 + 5) / 6 =
        // 3.
        var places = new (Vector3, float, float)[(AccessoryKinds.All.Length + Columns - 1) / Columns];
        // Each place lies 8 before its row: the rows stand at 0, 9, 18 and the places at -8, 1,
        // 10.
        for (int row = 0; row < places.Length; row++)
            places[row] = (new(0, 1.9f, row * RowDepth - 8), 4, 0);
        yield return new SceneObject("Camera") { Components = { new Camera { Far = 300, FieldOfView = 50 }, new AudioListener(),
            new FlyingCamera { Places = places } } };
        yield return new SceneObject(
            "Wearers") { Components = { new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-128") }, new Wearers() } };
    }

    sealed class Wearers : Component
    {
        /// <summary>Duration of each animation.</summary>
        const float Seconds = 3;

        readonly List<(QBBodyObject Body, AvatarLimbManagerRemote Limbs)> all = [];
        /// <summary>
        /// No valid index, so the first update starts a movement.
        /// </summary>
        int at = -1;

        protected override void Start()
        {
            var bodies = new OfflineBodies(new() { CubeModelMaterial = Get<MaterialLoader>()!.CubeModelMaterial });
            for (int i = 0; i < AccessoryKinds.All.Length; i++)
            {
                var kind = AccessoryKinds.All[i];
                var body = bodies.Stand();
                // The columns are centred on 0: with six of them, x runs from -2.5 * 2.2 = -5.5 to
                // 5.5. Wearers of something on the back are turned by 185 degrees against the
                // others and so show the camera their other side.
                body.Transform.SetPose(new((i % Columns - (Columns - 1) / 2f) * Apart, 0, i / Columns * RowDepth), Rotations.FromAngles(0,
                    kind.Slot == AccessorySlotType.Back ? 20 : 205, 0));
                body.BoneAnimation.Attach(null, isLocal: true);
                // Made known under its path before Wear refers to it by the same path.
                AccessoryLoader.Add(kind.Path, kind.Look);
                body.Accessories.Wear([new(kind.Number, kind.Slot, 0, 1, kind.Path)]);
                all.Add((body, new(body.Transform, body, null, null)));
            }
        }

        protected override void LateUpdate()
        {
            // The list repeats after 9 * 3 = 27 seconds. At 14 seconds, 14 / 3 is cut to 4, which
            // is "Dead".
            int now = (int)(Time.Now / Seconds) % movements.Length;
            foreach (var (body, limbs) in all)
            {
                if (now != at)
                {
                    if (Enum.TryParse<EmoteTypes>(movements[now], out var emote))
                        limbs.StartEmote(emote);
                    else
                        body.BoneAnimation.StartAnimation(movements[now], 0);
                    body.Accessories.OnMovement(movements[now]);
                }
                limbs.UpdateLimbRotations(body.Transform.Forward);
            }
            // Set only after the loop, so that all avatars change in the same frame.
            at = now;
        }
    }
}
