using System.Collections;
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Flow;

/// <summary>
/// Shows the winners of a round together, wherever they are and even if they are dead: copies of their avatars are placed on a separate
/// stage.
/// </summary>
public sealed class AvatarCapture : Component
{
    const string Cheer = "Cheer", Idle = "Idle";

    const float FieldOfView = 24, MaxLeap = 0.5f, Height = 1.9f + MaxLeap;

    /// <summary>Free space for the scores above the heads. Only used for players who share the result of a round.</summary>
    const float ScoreHeight = 0.35f;

    /// <summary>Half the width that each avatar needs.</summary>
    const float HalfWidth = 0.7f;

    /// <summary>The fraction of the image that stays free below the feet, for the names.</summary>
    const float Caption = 0.19f;

    const LayerFlags Everything = (LayerFlags)~0;

    /// <summary>Maximum rotation of each avatar, in degrees.</summary>
    const int MaxRotation = 25;

    /// <summary>Smaller groups are drawn every frame, larger ones less often.</summary>
    const int Smooth = 6;

    static readonly Vector3 studio = new(-500, 1000, 0);

    readonly List<(QBBodyObject Body, Vector3 Place, int Group)> avatars = [];
    readonly List<(Vector3 Place, int Group)> places = [];

    /// <summary>One mesh of each avatar. It belongs to the original, and is destroyed when the player leaves.</summary>
    readonly List<Mesh> shared = [];

    /// <summary>The number of avatars on the last image.</summary>
    int drawnCount;

    int groupCount;
    bool hasScores;

    /// <summary>In meters.</summary>
    float groupWidth, highestHat;
    SceneObject? stage;
    Camera? eye;

    /// <summary>Shows the image.</summary>
    public required RawImage Picture { get; set; }

    /// <summary>Light and particles around the winners. The origin is between the feet of the avatar in front.</summary>
    public required SceneObject Decoration { get; set; }

    /// <summary>Distances between neighbors, and from each row to the next one, up and back.</summary>
    public Vector3 FormationSpacing { get; set; } = new(1.15f, 0.28f, 0.9f);

    /// <summary>Maximum random offset, as a fraction of the distance between neighbors.</summary>
    public float FormationRandomness { get; set; } = 0.08f;

    /// <summary>
    /// Shows the winners, or all contestants side by side if nobody has won alone. Adds one avatar per frame, because many would take too
    /// long.
    /// </summary>
    public IEnumerator Capture(RoundResult result)
    {
        hasScores = result.Contestants.Count > 0;
        return Capture(hasScores ? result.Contestants.ConvertAll(one => (one.Players, one.IsBest)) : [(result.Players, true)],
            result.HasWinner);
    }

    public void Forget()
    {
        Picture.Enabled = false;
        eye.OrNull()?.Target.OrNull()?.Return();
        stage.OrNull()?.Destroy();
        (stage, eye, drawnCount) = (null, null, 0);
        avatars.Clear();
        places.Clear();
        shared.Clear();
    }

    /// <summary>The positions of a group's players: a triangle with the last player in front.</summary>
    public List<Vector3> CreateTriangleFormation(int count)
    {
        var places = new List<Vector3>();
        for (int row = 0; places.Count < count; row++)
        {
            for (int i = 0; i <= row && places.Count < count; i++)
            {
                float side = row == 0 ? 0 : row / 2f - i + (Random.Shared.NextSingle() * 2 - 1) * FormationRandomness;
                places.Add(new(FormationSpacing.X * side, row * FormationSpacing.Y, row * FormationSpacing.Z));
            }
        }
        places.Reverse();
        return places;
    }

    protected override void LateUpdate()
    {
        // If a player has left, the last image remains. In a new one, only the accessories would be visible. Until the poster appears, each
        // avatar is only drawn once.
        if (eye.OrNull() is null || avatars.Count == 0 || shared.Exists(static mesh => mesh.IsDestroyed)
            || !Fit() && (Picture.Object.IsActive ? Time.Frame % (1 + avatars.Count / Smooth) != 0 : drawnCount == avatars.Count))
            return;
        Studio.Draw(eye!, stage!.Transform, Everything);
        (Picture.Enabled, drawnCount) = (true, avatars.Count);
    }

    IEnumerator Capture(List<(List<QBPlayer> Players, bool Cheers)> groups, bool isFestive)
    {
        Forget();
        stage = SceneObject.Create("Winners");
        stage.Transform.Position = studio;
        var decoration = Decoration.Copy(stage);
        if (!isFestive)
            decoration.GetAllBelow<ParticleSystem>().ForEach(static stars => stars.Object.SetActive(false));
        eye = Studio.CreateCamera(stage, FieldOfView);
        eye.Clear = CameraClear.Color;
        groupCount = groups.Count;
        for (int i = 0; i < groupCount; i++)
            foreach (var place in CreateTriangleFormation(groups[i].Players.Count))
                places.Add((place, i));
        foreach (var (player, (place, group)) in groups.SelectMany(static group => group.Players).Zip([.. places]))
        {
            yield return Wait.EndOfFrame;
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId) is not QBAvatar { Body.Component: QBBodyObject body })
                continue;
            var avatar = AvatarDouble.Of(body, stage);
            avatars.Add((avatar, place, group));
            if (body.AvatarBlinker.MeshFilters.FirstOrDefault().OrNull()?.Mesh.OrNull() is { } mesh)
                shared.Add(mesh);
            avatar.Transform.LocalPosition = place + OffsetOf(group);
            avatar.Transform.LocalRotation = Rotations.FromAngles(0, 180 + Random.Shared.Next(-MaxRotation, MaxRotation), 0);
            string movement = groups[group].Cheers ? Cheer : Idle;
            avatar.BoneAnimation.Play(movement);
            if (avatar.BoneAnimation.AvatarAnimation[movement] is { } state)
                state.Time = Random.Shared.NextSingle() * state.Length;
        }
        Studio.Hide(stage.Transform, Everything);
    }

    /// <summary>
    /// Gives the image the resolution that it has on this screen, and fits all avatars into it. Returns whether anything has changed.
    /// </summary>
    bool Fit()
    {
        var size = Picture.Rect.Size * (Object.GetAbove<Canvas>()?.Scale ?? 1);
        int width = (int)MathF.Round(size.X), height = (int)MathF.Round(size.Y);
        // Hats may load later than avatars.
        float hat = avatars.Max(static avatar => avatar.Body.Accessories.HatHeight);
        if (width <= 0 || height <= 0
            || eye!.Target.OrNull() is { } present && present.Width == width && present.Height == height && hat == highestHat)
            return false;
        highestHat = hat;
        eye!.Target.OrNull()?.Return();
        Picture.Texture = eye.Target = RenderTexture.Take(width, height, samples: 2);
        // The avatar in front fills the image, unless others would be cut off.
        float half = MathF.Tan(FieldOfView / 2 * MathF.PI / 180), high = Height + hat + (hasScores ? ScoreHeight : 0);
        float away = places.Max(one => MathF.Max((one.Place.Y + high) / (1 - Caption) / 2 / half,
            (MathF.Abs(one.Place.X) + HalfWidth) * groupCount / half / width * height - one.Place.Z));
        groupWidth = 2 * half * away * width / height / groupCount;
        foreach (var (body, place, group) in avatars)
            body.Transform.LocalPosition = place + OffsetOf(group);
        float middle = away * 2 * half * (0.5f - Caption);
        eye.Transform.LocalPosition = new(0, middle + Height * 0.16f, -away);
        eye.Transform.LookAt(studio + new Vector3(0, middle, 0));
        return true;
    }

    /// <summary>All groups get the same share of the image, from left to right.</summary>
    Vector3 OffsetOf(int group) => new((group - (groupCount - 1) / 2f) * groupWidth, 0, 0);
}
