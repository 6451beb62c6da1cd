/*
 * Builds a test scene with rows of figures along the z axis and a flying camera with a place for
 * each row. Build yields the lawn, the camera, the pool and one object whose Line component
 * creates the figures in Start. LateUpdate then moves the heads and arms of the six speakers. The
 * pool comes before the figures, because Start reads the modifier templates from it.
 */
using Pavuro.Client.Avatars;
using Pavuro.Cubes;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>
/// Players' bodies: from all sides; looking, pointing and waving; with all modifiers; and every animation, once playing and once as a row
/// of still poses.
/// </summary>
static class AvatarsScene
{
    const int Moments = 8;
    const float Apart = 1.9f, RowDepth = 6;

    /// <summary>
    /// The index is that of the speaker: speakers[0] shakes its head under "No", and speakers[5]
    /// points. Names, the loop in Start and the calls in LateUpdate have to change together.
    /// </summary>
    static readonly string[] names = ["No", "Yes", "Hello there", "Looks about", "Looks up and down", "Points"];

    internal static IEnumerable<SceneObject> Build()
    {
        // The lawn's own camera is left out, because this scene adds one with places to fly to.
        foreach (var thing in Daylight.Lawn())
            if (thing.Name != "Camera")
                yield return thing;
        var places = new List<(Vector3, float, float)> { (new(0, 1.6f, -14.5f), 4, 0), (new(0, 1.6f, -9.8f), 6, 0),
            (new(0, 1.8f, -2.5f), 6, 0), (new(0, 2.2f, 6.6f), 6, 0) };
        // Each movement's row stands at RowDepth * (row + 4), and its camera place is 11.5 in
        // front of it: 12.5 for the first row at 24.
        for (int row = 0; row < Movements.All.Length; row++)
            places.Add((new(0, 2.4f, RowDepth * (row + 4) - 11.5f), 8, 0));
        yield return new SceneObject("Camera") { Components = { new Camera { Far = 300, FieldOfView = 50 }, new AudioListener(),
            new FlyingCamera { Places = [.. places] } } };
        yield return GameTemplates.Pool();
        yield return new SceneObject("Figures")
        {
            Components = { new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-128") }, new Line() },
        };
    }

    sealed class Line : Component
    {
        readonly List<AvatarLimbManagerRemote> speakers = [];
        OfflineBodies bodies = null!;

        protected override void Start()
        {
            bodies = new(new() { CubeModelMaterial = Get<MaterialLoader>()!.CubeModelMaterial });
            float[] turns = [180, 150, 90, 0, 215];
            for (int i = 0; i < turns.Length; i++)
                Stand(new((i - 2) * Apart * 1.4f, 0, -RowDepth), turns[i]);
            for (int i = 0; i < 6; i++)
            {
                var body = Stand(new((i - 2.5f) * Apart * 1.2f, 0, RowDepth), 180);
                speakers.Add(new(body.Transform, body, null, null));
                // The values cover the range of the bars: the first plate has level 1, health 100
                // and shield 0, the last one level 36, health 10 and shield 100. Only the third
                // shows oxygen, and only the fourth has a frame.
                var plate = AvatarTemplates.Plate().Object.Copy(body.Object).Get<AvatarNameplate>()!;
                (plate.Name, plate.Level, plate.Health, plate.Shield, plate.Oxygen) =
                    (names[i], i * 7 + 1, 100 - i * 18, i * 20, i == 2 ? 60 : 0);
                (plate.SideColor, plate.NameColor, plate.HasFrame) =
                    (i % 2 == 0 ? "#FF6347" : "#00FF00", i % 2 == 0 ? Paint.TeamRed : Paint.TeamBlue, i == 3);
            }
            // One for each look, because some modifiers share theirs.
            AvatarModifierPackageType[] effects = [.. EnumPoolManager.Current.Pools.Select(pool => pool.Template).OfType<AvatarModifier>()
                .Select(look => look.Types[0]), AvatarModifierPackageType.Shielded];
            // Shielded is listed by hand, because its template is in the pool's ShieldModifier and
            // not among the pools searched here.
            for (int i = 0; i < effects.Length; i++)
            {
                var avatar = SceneObject.Create(effects[i].ToString());
                // Dividing by 2f centers even counts too: four effects stand at -1.5, -0.5, 0.5
                // and 1.5 steps.
                avatar.Transform.SetPose(new((i - (effects.Length - 1) / 2f) * Apart * 1.15f, 0, RowDepth * 2.5f),
                    Rotations.FromAngles(0, 180, 0));
                avatar.Add(new AffectedAvatar { Body = bodies.Stand(avatar), Type = effects[i] });
            }
            for (int row = 0; row < Movements.All.Length; row++)
            {
                var clip = Movements.All[row];
                // Of a clip that plays once, only the first second is shown, so the 2.4 seconds of
                // "Arrive" give poses from 0 to 0.875 seconds.
                float z = RowDepth * (row + 4), length = clip.Loops ? clip.Length : MathF.Min(clip.Length, 1);
                // The playing figure stands at x = -8.55, one step to the left of the first still
                // pose at -6.65.
                Move(new(-Apart * (Moments / 2 + 0.5f), 0, z), clip.Name);
                for (int i = 0; i < Moments; i++)
                {
                    var state = Move(new((i - Moments / 2 + 0.5f) * Apart, 0, z), clip.Name);
                    (state.Time, state.Speed) = (length * i / Moments, 0);
                }
            }
        }

        /// <summary>In this order: shaking the head, nodding, waving, looking around, and pointing.</summary>
        protected override void LateUpdate()
        {
            speakers[0].StartEmote(EmoteTypes.Shake);
            speakers[1].StartEmote(EmoteTypes.Nod);
            speakers[2].StartEmote(EmoteTypes.Wave);
            // The different speeds keep the two angles from swinging in step, so that the pointing
            // arm passes through many combinations.
            float around = MathF.Sin(Time.Now) * 80, up = MathF.Sin(Time.Now * 0.7f) * 40;
            speakers[3].UpdateHeadRotationRemotely(around, 0);
            speakers[4].UpdateHeadRotationRemotely(0, up);
            speakers[5].UpdateHeadRotationRemotely(around, up / 2);
            speakers[5].UpdatePointingRemotely(around, up);
            // Comes last, so that the limbs use the angles set above in the same frame.
            foreach (var speaker in speakers)
                speaker.UpdateLimbRotations(Vector3.UnitZ);
        }

        /// <summary>
        /// Play comes first, and the returned state lets the caller set time and speed. The name
        /// must be that of a clip in Movements.All.
        /// </summary>
        AnimationState Move(Vector3 place, string movement)
        {
            var player = Stand(place, 90).BoneAnimation.AvatarAnimation;
            player.Play(movement);
            return player[movement]!;
        }

        QBBodyObject Stand(Vector3 place, float yaw)
        {
            var body = bodies.Stand();
            body.Transform.SetPose(place, Rotations.FromAngles(0, yaw, 0));
            return body;
        }
    }
}
