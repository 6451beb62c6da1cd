using System.Collections;
using System.Globalization;
using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Logic;
using Pavuro.Client.Physics;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Game;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;

namespace Pavuro.Stage;

/// <summary>What scripts can say about the game itself.</summary>
static class GameSteps
{
    /// <summary>Through which scripts join.</summary>
    internal static Entrance? Entrance { get; set; }

    internal static void Register()
    {
        AvatarSteps.Register();
        ItemSteps.Register();
        RoundSteps.Register();
        RoleSteps.Register();
        WearSteps.Register();
        ProgressionSteps.Register();
        ChatSteps.Register();
        StageSteps.Register("join", (_, words) => Join(Entrance!, words));
        StageSteps.Register("explode", (_, _) => Explode());
        // The connection breaks, as it does when the server falls.
        StageSteps.Register("unplug", (_, _) => Unplug());
        StageSteps.Register("stand", (_, words) => Stand(words));
        StageSteps.Register("away", (_, words) => BeAway(words));
        StageSteps.Register("view", (_, words) => View(words));
        StageSteps.Register("settle", static (_, _) => Settle());
        StageSteps.Conditions["steering"] = IsSteering;
        StageSteps.Conditions["playing"] = static () => IsSteering() && !MainCameraManager.Instance.IsInTransition;
        var flying = StageSteps.DegreesPerPixel;
        StageSteps.DegreesPerPixel = () => MainCameraManager.Instance.OrNone()?.CurrentCamera.OrNone() is { DegreesPerPixel: > 0 } camera
            ? camera.DegreesPerPixel
            : flying();
        StageSteps.Conditions["accompanied"] = () => QBGameControllerBase.GameOrNone?.Players.Count > 1;
        StageSteps.Conditions["together"] = IsTogether;
        StageSteps.Conditions["apart"] = () => !IsTogether();
        StageSteps.Conditions["alone"] = () => QBGameControllerBase.GameOrNone?.Players.Count == 1;
        StageSteps.Conditions["standing"] = () => Walking.OrNone()?.Grounded == true;
        StageSteps.Values["joinstate"] = () => QBGameControllerBase.JoinState.ToString();
        StageSteps.Values["position"] = () =>
        {
            var feet = PlayAvatar is { IsSeated: true } ? AvatarSteps.Place : Walking.OrNone()?.Controller.Transform.Position
                ?? QBGameControllerBase.LocalPlayerOrNone?.SpawnRoleDataMediator.Position.Value
                ?? throw new StageException("nobody is here.");
            return FormattableString.Invariant($"{feet.X:F2} {feet.Y:F2} {feet.Z:F2}");
        };
        StageSteps.Values["camera"] = () => MainCameraManager.Instance.CurrentCamera.OrNone()?.CameraType.ToString() ?? "none";
        // What of the world is drawn at all.
        StageSteps.Values["scenery"] = () => MainCameraManager.Instance.CamMaskMode.ToString();
        StageSteps.Values["sounds"] = ListSounds;
        // Where the other players are seen.
        StageSteps.Values["others"] =
            () => string.Join(", ", Others().Select(other =>
                FormattableString.Invariant($"{other.WorldPosition.X:F2} {other.WorldPosition.Y:F2} {other.WorldPosition.Z:F2}")));
        StageSteps.Values["players"] =
            () => string.Join(", ", QBGameControllerBase.Game.Players.Select(player => player.Name));
        // Two clients are in step when the difference between their frames is that between their moments.
        StageSteps.Values["logicframe"] = () =>
            $"{QBGameControllerBase.Game.LogicObjectManager.TimeStamp / LogicObjectManager.FrameMilliseconds} at {QBNetworkGame.ServerTimeInMilliSeconds / 1000f:0.0} s";
    }

    static QBAvatarLocal? PlayAvatar => QBGameControllerBase.LocalPlayerOrNone?.PlayAvatar;

    /// <summary>In scenes without a session, whoever walks there.</summary>
    static AvatarMotor? Walking => QBGameControllerBase.IsAlive ? PlayAvatar?.RigidBody : Scenes.FindFirst<AvatarMotor>();

    /// <summary>The other players' figures.</summary>
    static IEnumerable<QBWorldObjectClient> Others() =>
        QBGameControllerBase.Game.Players.Where(player => player != QBGameControllerBase.LocalPlayer)
        .Select(player => QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId)).OfType<QBWorldObjectClient>();

    /// <summary>Somebody is to be seen close by.</summary>
    static bool IsTogether() => Others().Any(other => Vector3.Distance(other.WorldPosition, PlayAvatar!.WorldPosition) < 3);

    /// <summary>The player is in the world, which may still open before him. Who waits for that presses "Play" as soon as he can.</summary>
    static bool IsSteering()
    {
        if (!QBGameControllerBase.IsInitialized || Scenes.FindFirst<JoiningScreen>() is not null)
            return false;
        if (QBGameControllerBase.PlayModeUI is not { InLobbyState: true } screens)
            return true;
        if (Scenes.FindFirst<LobbyFlowMenu>() is { } menu and not LobbyStateController)
        {
            // On one of the screens that lead there he goes on as he is, unless he has just chosen something.
            if (menu.Get<SpawnRoleSwitch>() is { IsWaiting: true })
                return false;
            // A team with classes is joined with one of them, to which he hasn't come.
            TeamMenu.Join(QBGameControllerBase.LocalPlayer, menu.SelectedTeam);
            menu.FindAbove<IUIStack>()?.Close(menu.Object);
        }
        screens.InLobbyState = false;
        return false;
    }

    /// <summary>It does one thing after the other, and tells of all before it answers.</summary>
    static IEnumerator Settle()
    {
        var requests = QBGameControllerBase.OperationRequests;
        requests.SendOnce(new SetFirstTimeEvent(FirstTimeEvent.NoEvent));
        while (requests.IsOperationPending(QBOperationCodes.SetFirstTimeEvent))
            yield return null;
    }

    // stand 10 5 -30 90: at a place of the world, looking in a direction.
    static IEnumerator Stand(List<string> words)
    {
        var place = new Vector3(words.Number(1), words.Number(2), words.Number(3));
        if (PlayAvatar is not null)
        {
            AvatarSteps.Put(place, Rotations.FromAngles(0, words.Number(4), 0));
        }
        else if (Walking.OrNone() is { } motor)
        {
            motor.Transform.SetPose(place, Rotations.FromAngles(0, words.Number(4), 0));
            motor.Reset();
            MainCameraManager.Instance.CurrentCamera.OrNone()?.Reset();
        }
        else
        {
            // Builders fly, and look where their eyes do.
            var figure = QBGameControllerBase.WOCM.GetWorldObjectClient(QBGameControllerBase.LocalPlayer.WoId)!;
            (figure.WorldPosition, figure.WorldEulerAngles) = (place, new(0, words.Number(4), 0));
            if (MainCameraManager.Instance.CurrentCamera.OrNone() is JetPackCamera eyes)
                eyes.LookAt(eyes.Transform.Position + figure.Transform.Forward);
        }
        yield return null;
    }

    // away 4: as if nobody had touched anything for so many minutes.
    static IEnumerator BeAway(List<string> words)
    {
        QBGameControllerBase.Area<FlowArea>().AwayMonitor!.IdleSeconds = words.Number(1) * 60;
        yield return null;
    }

    // view -110 45 -130 60 8: from there on, whatever the player does; to the right and down.
    static IEnumerator View(List<string> words)
    {
        var lookout = SceneObject.Create("Lookout").Add(new LookoutCamera());
        lookout.Transform.SetPose(new(words.Number(1), words.Number(2), words.Number(3)), Rotations.FromAngles(words.Number(5),
            words.Number(4), 0));
        var cameras = new QBCameraController();
        cameras.Initialize([lookout]);
        cameras.SetCamera(lookout);
        MainCameraManager.Instance.SetCameraController(cameras);
        yield return null;
    }

    sealed class LookoutCamera : QBCameraBase
    {
        public override CameraType CameraType => CameraType.None;
    }

    static IEnumerator Unplug()
    {
        QBGameControllerBase.Game.Peer.Disconnect();
        yield return null;
    }

    /// <summary>The world's speakers that are heard here.</summary>
    static string ListSounds()
    {
        var ear = Camera.Main!.Object.Transform.Position;
        return string.Join(", ",
            from speaker in QBGameControllerBase.WOCM.GetWorldObjectClientsWhere(wo => wo is SoundEmitterBase)
            let source = ((SoundEmitterObject)speaker.Component!).AudioSource
            where source.IsPlaying && source.Volume > 0
                && (source.SpatialBlend == 0 || Vector3.Distance(source.Transform.Position, ear) < source.MaxDistance)
            let url = (string)(speaker.Data!.GetValueOrDefault("url") ?? speaker.Kind.FindSetting("url")!.Value)
            let name = url[(url.LastIndexOf('_') + 1)..]
            orderby name
            select name);
    }

    /// <summary>A rocket's explosion where the player looks.</summary>
    static IEnumerator Explode()
    {
        var eye = Camera.Main!.Transform;
        var himself = QBGameControllerBase.WOCM.GetWorldObjectClient(QBGameControllerBase.SpawnRoleDataMediatorLocal.WoId.Value)
            ?.WorldIDsRecursive();
        if (!CollisionDetection.QBHit(new(eye.Position, eye.Forward), out var hit, Camera.Main!.Far, himself, (int)LayerFlags.Default))
            throw new StageException("there is nothing to blow up.");
        SharedWorldObjectGameplayFunctions.Explosion.Explode(TemplatePool.Instance.ParticleExplosion, hit.Point,
            damageValue: 100, damageRadius: 3,
            shockwaveAcceleration: 20, local: false, new(RuntimeEventType.Bazooka, hit.Point, hit.Normal), new HashSet<int>());
        yield return null;
    }

    /// <summary>Until the client ends.</summary>
    /// <param name="milliseconds">There and back.</param>
    /// <param name="loss">In percent.</param>
    static void TakeRoad(int milliseconds, float loss) =>
        QBNetworkGame.Detour =
            server => new LossyRoad(int.Parse(server.Split(':')[^1], CultureInfo.InvariantCulture), loss / 100, milliseconds * 2 / 5,
                milliseconds * 3 / 5).Address;

    // join sample play as One in de_DE: world, mode (play, edit or avatar), player and language; without a player, a guest. "with
    // membership" and "new" are for StageRunner.
    static IEnumerator Join(Entrance entrance, List<string> words)
    {
        var mode = words.Word(2) switch
        {
            "play" => QBGameMode.Play,
            "edit" => QBGameMode.Edit,
            "avatar" => QBGameMode.CharacterEditor,
            _ => throw new StageException($"there is no mode \"{words[2]}\"."),
        };
        if (words.IndexOf("over") is var road and > 2)
            TakeRoad((int)words.Number(road + 1), words.Number(road + 2));
        string? After(string word) => words.IndexOf(word) is var at and > 2 ? words.Word(at + 1) : null;
        var load = entrance.Enter(new SessionRequest
        {
            World = words.Word(1) == "sample" ? null : words[1],
            Mode = mode,
            Player = After("as"),
            Language = After("in") ?? "en_US",
        });
        while (!load.IsDone || !QBGameControllerBase.LaunchArguments.IsCompleted)
            yield return null;
        QBGameControllerBase.LaunchArguments.GetAwaiter().GetResult();
    }
}
