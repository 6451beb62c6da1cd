using System.Collections;
using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Flow;

/// <summary>
/// Shows the winners of a round together, wherever they are and however they fare: their doubles stand on a stage of their own.
/// </summary>
public sealed class AvatarCapture : Component
{
    const string Cheer = "Cheer", Idle = "Idle";

    const float FieldOfView = 24, HighestLeap = 0.5f, Height = 1.9f + HighestLeap;

    /// <summary>Free over the heads of those who share a round, for what each of them had.</summary>
    const float ScoreHeight = 0.35f;

    /// <summary>From the middle of a figure to its neighbour's room.</summary>
    const float HalfWidth = 0.7f;

    /// <summary>What part of the picture stays free below their feet, for who they are.</summary>
    const float Caption = 0.19f;

    const LayerFlags Everything = (LayerFlags)~0;

    /// <summary>Degrees by which each is turned at most.</summary>
    const int MostTurned = 25;

    /// <summary>So many move in every frame. Larger crowds take turns with the frames.</summary>
    const int Smooth = 6;

    static readonly Vector3 studio = new(-500, 1000, 0);

    readonly List<(QBBodyObject Body, Vector3 Place, int Group)> figures = [];
    readonly List<(Vector3 Place, int Group)> places = [];
    int groupCount;
    bool hasScores;

    /// <summary>In metres.</summary>
    float groupWidth, highestHat;
    SceneObject? stage;
    Camera? eye;

    /// <summary>Where they are seen.</summary>
    public required RawImage Picture { get; set; }

    /// <summary>
    /// What lies about the winners: light, and what flies through the air. Its zero point is between the feet of the foremost.
    /// </summary>
    public required SceneObject Decoration { get; set; }

    /// <summary>Distances between neighbours, and of each row from the one before it, upward and backward.</summary>
    public Vector3 FormationSpacing { get; set; } = new(1.15f, 0.28f, 0.9f);

    /// <summary>By what part of their distance neighbours stand out of line.</summary>
    public float FormationRandomness { get; set; } = 0.08f;

    /// <summary>
    /// The winners, or side by side all who took part when nobody has won alone. One in each frame: many would be too much for a single
    /// one.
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
        eye.OrNone()?.Target.OrNone()?.Return();
        stage.OrNone()?.Destroy();
        (stage, eye) = (null, null);
        figures.Clear();
        places.Clear();
    }

    /// <summary>Where players of a group stand: a triangle with its point to the front, where the last of them is.</summary>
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
        if (eye.OrNone() is null || figures.Count == 0 || !Fit() && Time.Frame % (1 + figures.Count / Smooth) != 0)
            return;
        Studio.Draw(eye!, stage!.Transform, Everything);
        Picture.Enabled = true;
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
            var figure = Figurant.Of(body, stage);
            figures.Add((figure, place, group));
            figure.Transform.LocalPosition = place + OffsetOf(group);
            figure.Transform.LocalRotation = Rotations.FromAngles(0, 180 + Random.Shared.Next(-MostTurned, MostTurned), 0);
            string movement = groups[group].Cheers ? Cheer : Idle;
            figure.BoneAnimation.Play(movement);
            if (figure.BoneAnimation.AvatarAnimation[movement] is { } state)
                state.Time = Random.Shared.NextSingle() * state.Length;
        }
        Studio.Hide(stage.Transform, Everything);
    }

    /// <summary>As many pixels as the picture has on this screen, and all of them in it. True when that is new.</summary>
    bool Fit()
    {
        var size = Picture.Rect.Size * (Object.GetAbove<Canvas>()?.Scale ?? 1);
        int width = (int)MathF.Round(size.X), height = (int)MathF.Round(size.Y);
        // Hats can come later than their heads.
        float hat = figures.Max(static figure => figure.Body.Accessories.HatHeight);
        if (width <= 0 || height <= 0
            || eye!.Target.OrNone() is { } present && present.Width == width && present.Height == height && hat == highestHat)
            return false;
        highestHat = hat;
        eye!.Target.OrNone()?.Return();
        Picture.Texture = eye.Target = RenderTexture.Take(width, height, depthBits: 16, samples: 2);
        // The foremost fills the picture, unless others would be cut off.
        float half = MathF.Tan(FieldOfView / 2 * MathF.PI / 180), high = Height + hat + (hasScores ? ScoreHeight : 0);
        float away = places.Max(one => MathF.Max((one.Place.Y + high) / (1 - Caption) / 2 / half,
            (MathF.Abs(one.Place.X) + HalfWidth) * groupCount / half / width * height - one.Place.Z));
        groupWidth = 2 * half * away * width / height / groupCount;
        foreach (var (body, place, group) in figures)
            body.Transform.LocalPosition = place + OffsetOf(group);
        float middle = away * 2 * half * (0.5f - Caption);
        eye.Transform.LocalPosition = new(0, middle + Height * 0.16f, -away);
        eye.Transform.LookAt(studio + new Vector3(0, middle, 0));
        return true;
    }

    /// <summary>Each has the same part of the picture, from the left.</summary>
    Vector3 OffsetOf(int group) => new((group - (groupCount - 1) / 2f) * groupWidth, 0, 0);
}
