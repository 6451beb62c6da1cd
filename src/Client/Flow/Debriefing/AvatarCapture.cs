using System.Collections;
using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Flow;

/// <summary>
/// Makes a picture of players standing together, wherever they are: it takes one after the other, each from where he would have to be
/// looked at to stand in his place.
/// </summary>
public sealed class AvatarCapture : Component
{
    const int Width = 1024, Height = 512;

    const LayerFlags Layer = LayerFlags.UXElementSecondary;

    /// <summary>Degrees by which each is turned at most.</summary>
    const int MostTurned = 35;

    // The template fills these in.

    public Camera? RenderCam { get; set; }

    /// <summary>From the avatar: to his right, up, and behind him.</summary>
    public Vector3 CameraOffset { get; set; } = new(0, 1.2f, -4.6f);

    /// <summary>How much further away it is for each row, and for groups side by side.</summary>
    public Vector2 FurtherAway { get; set; } = new(0.9f, 4);

    /// <summary>Distances between neighbours, and of each row from the one before it, upward and backward.</summary>
    public Vector3 FormationSpacing { get; set; } = new(1.5f, 0.45f, 1.2f);

    /// <summary>By what part of their distance neighbours stand out of line.</summary>
    public float FormationRandomness { get; set; } = 0.15f;

    /// <summary>The last one; null when none of the players was to be seen.</summary>
    public RenderTexture? Picture { get; private set; }

    /// <summary>The winners; everybody when there are none. One in each frame: many would be too much for a single one.</summary>
    public IEnumerator Capture(RoundResult result)
    {
        if (!result.HasWinner)
            return Capture([[.. QBGameControllerBase.Game.QBPlayerContainer.Values]]);
        return Capture(result.IsTeamMode
            ? result.Teams.ConvertAll(team => result.Players.Where(player => player.Team == team)
                .OrderBy(player => player.GetGameStat(result.Counts)).ToList())
            : [result.Players]);
    }

    /// <summary>Gives the picture back.</summary>
    public void Forget()
    {
        RenderCam!.Target = null;
        Picture.OrNone()?.Return();
        Picture = null;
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
                places.Add(new(FormationSpacing.X * side, -row * FormationSpacing.Y, -row * FormationSpacing.Z));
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
        return new(group % 2 == 0 ? x : -x, 0, -groups / 2f);
    }

    IEnumerator Capture(List<List<QBPlayer>> groups)
    {
        Forget();
        var camera = RenderCam!;
        camera.CullingMask = (int)Layer;
        float away = MathF.Sqrt(2 * groups.Max(group => group.Count)) * FurtherAway.X + (groups.Count > 1 ? FurtherAway.Y : 0);
        for (int i = 0; i < groups.Count; i++)
        {
            var places = CreateTriangleFormation(groups[i].Count);
            var offset = groups.Count > 1 ? CalculateTieOffset(i, groups.Count) : default;
            offset.Z -= away;
            for (int j = 0; j < groups[i].Count; j++)
            {
                yield return Wait.EndOfFrame;
                if (QBGameControllerBase.WOCM.GetWorldObjectClient(groups[i][j].WoId) is not { } avatar)
                    continue;
                QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.ReadyScreenShot();
                // The first clears what the texture showed before.
                // Nobody lies there for it, whatever has befallen him.
                if (avatar is QBAvatar figure && figure.IsInMode(SpawnRoleModeType.Dead))
                    figure.Body?.Animation.PlayAndPauseAt("Idle", 0);
                camera.Clear = Picture == null ? CameraClear.Color : CameraClear.Depth;
                camera.Target = Picture = Picture.OrNone() ?? RenderTexture.Take(Width, Height, samples: 4);
                Take(avatar.SceneObject, places[j] + offset);
            }
        }
    }

    void Take(SceneObject avatar, Vector3 place)
    {
        var camera = RenderCam!;
        // His body needn't look where he goes.
        var pose = avatar.GetBelow<QBBodyObject>(includeInactive: true)?.Transform ?? avatar.Transform;
        float turned = Random.Shared.Next(-MostTurned, MostTurned);
        var around = Quaternion.CreateFromAxisAngle(Vector3.UnitY, turned * MathF.PI / 180);
        var from = pose.Right * (CameraOffset.X - place.X) + Vector3.UnitY * (CameraOffset.Y + place.Y)
            - pose.Forward * (CameraOffset.Z + place.Z);
        camera.Transform.Position = pose.Position + Vector3.Transform(from, around);
        camera.Transform.Rotation = Rotations.FromAngles(0, Rotations.ToAngles(pose.Rotation).Y + 180 + turned, 0);
        foreach (var filter in avatar.GetAllBelow<MeshFilter>(includeInactive: true))
        {
            if (filter.Mesh.OrNone() is not { } mesh || filter.Get<MeshRenderer>() is not { } renderer)
                continue;
            Graphics.DrawMesh(mesh, filter.Transform.LocalToWorld, renderer.SharedMaterial!, LayerUtil.GetLayerNumber(Layer), camera);
        }
        camera.RenderNow();
    }
}
