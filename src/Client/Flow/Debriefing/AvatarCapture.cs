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

    /// <summary>What part of the picture stays free below their feet, for who they are.</summary>
    const float Caption = 0.19f;

    const LayerFlags Everything = (LayerFlags)~0;

    /// <summary>Degrees by which each is turned at most.</summary>
    const int MostTurned = 25;

    /// <summary>So many move in every frame. Larger crowds take turns with the frames.</summary>
    const int Smooth = 6;

    static readonly Vector3 studio = new(-500, 1000, 0);

    readonly List<QBBodyObject> figures = [];
    readonly List<Vector3> places = [];
    SceneObject? stage;
    Camera? eye;

    // The template fills these in.

    /// <summary>Where they are seen.</summary>
    public RawImage? Picture { get; set; }

    /// <summary>
    /// What lies about the winners: light, and what flies through the air. Its zero point is between the feet of the foremost.
    /// </summary>
    public SceneObject? Decoration { get; set; }

    /// <summary>Distances between neighbours, and of each row from the one before it, upward and backward.</summary>
    public Vector3 FormationSpacing { get; set; } = new(1.15f, 0.28f, 0.9f);

    /// <summary>By what part of their distance neighbours stand out of line.</summary>
    public float FormationRandomness { get; set; } = 0.08f;

    /// <summary>The winners; everybody when there are none. One in each frame: many would be too much for a single one.</summary>
    public IEnumerator Capture(RoundResult result)
    {
        if (!result.HasWinner)
            return Capture([[.. QBGameControllerBase.Game.QBPlayerContainer.Values]], Idle);
        return Capture(result.IsTeamMode
            ? result.Teams.ConvertAll(team => result.Players.Where(player => player.Team == team)
                .OrderBy(player => player.GetGameStat(result.Counts)).ToList())
            : [result.Players], Cheer);
    }

    public void Forget()
    {
        Picture!.Enabled = false;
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

    /// <summary>
    /// Where one of several groups stands: the first in the middle if their number is odd, the others on alternate sides.
    /// </summary>
    public static Vector3 CalculateTieOffset(int group, int groups)
    {
        float x = group == 0 && groups % 2 == 1 ? 0 : (group / 2 + 1) * (1 + 4f / ((groups + 2) / 2));
        return new(group % 2 == 0 ? x : -x, 0, groups / 2f);
    }

    protected override void LateUpdate()
    {
        if (eye.OrNone() is null || figures.Count == 0 || !Fit() && Time.Frame % (1 + figures.Count / Smooth) != 0)
            return;
        Studio.Draw(eye!, stage!.Transform, Everything);
        Picture!.Enabled = true;
    }

    IEnumerator Capture(List<List<QBPlayer>> groups, string movement)
    {
        Forget();
        stage = SceneObject.Create("Winners");
        stage.Transform.Position = studio;
        Decoration.OrNone()?.Copy(stage);
        eye = Studio.CreateCamera(stage, FieldOfView);
        eye.Clear = CameraClear.Color;
        for (int i = 0; i < groups.Count; i++)
        {
            var offset = groups.Count > 1 ? CalculateTieOffset(i, groups.Count) : default;
            places.AddRange(CreateTriangleFormation(groups[i].Count).Select(place => place + offset));
        }
        foreach (var (player, place) in groups.SelectMany(group => group).Zip(places))
        {
            yield return Wait.EndOfFrame;
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId) is not QBAvatar { Body.Component: QBBodyObject body })
                continue;
            var figure = Figurant.Of(body, stage);
            figures.Add(figure);
            figure.Transform.LocalPosition = place;
            figure.Transform.LocalRotation = Rotations.FromAngles(0, 180 + Random.Shared.Next(-MostTurned, MostTurned), 0);
            figure.BoneAnimation.Play(movement);
            if (figure.BoneAnimation.AvatarAnimation[movement] is { } state)
                state.Time = Random.Shared.NextSingle() * state.Length;
        }
        Studio.Hide(stage.Transform, Everything);
    }

    /// <summary>As many pixels as the picture has on this screen, and all of them in it. True when that is new.</summary>
    bool Fit()
    {
        var size = Picture!.Rect.Size * (Object.GetAbove<Canvas>()?.Scale ?? 1);
        int width = (int)MathF.Round(size.X), height = (int)MathF.Round(size.Y);
        if (width <= 0 || height <= 0 || eye!.Target.OrNone() is { } present && present.Width == width && present.Height == height)
            return false;
        eye!.Target.OrNone()?.Return();
        Picture.Texture = eye.Target = RenderTexture.Take(width, height, depthBits: 16, samples: 2);
        // The foremost fills the picture, unless others would be cut off.
        float half = MathF.Tan(FieldOfView / 2 * MathF.PI / 180);
        float away = places.Max(place =>
            MathF.Max((place.Y + Height) / (1 - Caption) / 2 / half, (MathF.Abs(place.X) + 0.7f) / half / width * height - place.Z));
        float middle = away * 2 * half * (0.5f - Caption);
        eye.Transform.LocalPosition = new(0, middle + Height * 0.16f, -away);
        eye.Transform.LookAt(studio + new Vector3(0, middle, 0));
        return true;
    }
}
