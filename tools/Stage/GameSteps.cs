using System.Collections;
using System.Globalization;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Logic;
using Pavuro.Client.Physics;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Game;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;

namespace Pavuro.Stage;

/// <summary>Script steps for the game itself.</summary>
static class GameSteps
{
    /// <summary>For joining worlds.</summary>
    internal static GameLauncher? Launcher { get; set; }

    internal static void Register()
    {
        AvatarSteps.Register();
        ItemSteps.Register();
        RoundSteps.Register();
        RoleSteps.Register();
        AccessorySteps.Register();
        ProgressionSteps.Register();
        ChatSteps.Register();
        StageSteps.Register("join", (_, words) => Join(Launcher!, words));
        StageSteps.Register("explode", (_, _) => Explode());
        // Breaks the connection, as if the server had crashed.
        StageSteps.Register("unplug", (_, _) => Unplug());
        StageSteps.Register("stand", (_, words) => Stand(words));
        StageSteps.Register("away", (_, words) => BeAway(words));
        StageSteps.Register("view", (_, words) => View(words));
        StageSteps.Register("settle", static (_, _) => Settle());
        StageSteps.Conditions["steering"] = IsSteering;
        StageSteps.Conditions["playing"] = static () => IsSteering() && !MainCameraManager.Instance.IsInTransition;
        var flying = StageSteps.DegreesPerPixel;
        StageSteps.DegreesPerPixel = () => MainCameraManager.Instance.OrNull()?.CurrentCamera.OrNull() is { DegreesPerPixel: > 0 } camera
            ? camera.DegreesPerPixel
            : flying();
        StageSteps.Conditions["accompanied"] = () => QBGameControllerBase.GameOrNull?.Players.Count > 1;
        StageSteps.Conditions["together"] = IsTogether;
        StageSteps.Conditions["apart"] = () => !IsTogether();
        StageSteps.Conditions["alone"] = () => QBGameControllerBase.GameOrNull?.Players.Count == 1;
        StageSteps.Conditions["standing"] = () => Walking.OrNull()?.Grounded == true;
        StageSteps.Values["joinstate"] = () => QBGameControllerBase.JoinState.ToString();
        StageSteps.Values["position"] = () =>
        {
            var feet = PlayAvatar is { IsSeated: true } ? AvatarSteps.Place : Walking.OrNull()?.Controller.Transform.Position
                ?? QBGameControllerBase.LocalPlayerOrNull?.SpawnRoleDataMediator.Position.Value
                ?? throw new StageException("there is no player.");
            return FormattableString.Invariant($"{feet.X:F2} {feet.Y:F2} {feet.Z:F2}");
        };
        StageSteps.Values["camera"] = () => MainCameraManager.Instance.CurrentCamera.OrNull()?.CameraType.ToString() ?? "none";
        // Which parts of the world are rendered.
        StageSteps.Values["scenery"] = () => MainCameraManager.Instance.CamMaskMode.ToString();
        StageSteps.Values["sounds"] = ListSounds;
        // Visible positions of the other players.
        StageSteps.Values["others"] =
            () => string.Join(", ", Others().Select(other =>
                FormattableString.Invariant($"{other.WorldPosition.X:F2} {other.WorldPosition.Y:F2} {other.WorldPosition.Z:F2}")));
        StageSteps.Values["players"] =
            () => string.Join(", ", QBGameControllerBase.Game.Players.Select(player => player.Name));
        // Two clients are synchronized if the difference between their frames matches the difference between their times.
        StageSteps.Values["logicframe"] = () =>
            $"{QBGameControllerBase.Game.LogicObjectManager.TimeStamp / LogicObjectManager.FrameMilliseconds} at {QBNetworkGame.ServerTimeInMilliSeconds / 1000f:0.0} s";
    }

    static QBAvatarLocal? PlayAvatar => QBGameControllerBase.LocalPlayerOrNull?.PlayAvatar;

    /// <summary>The avatar that the player controls. In scenes without a session, the one in the scene.</summary>
    static AvatarMotor? Walking => QBGameControllerBase.IsAlive ? PlayAvatar?.RigidBody : Scenes.FindFirst<AvatarMotor>();

    /// <summary>The other players' avatars.</summary>
    static IEnumerable<QBWorldObjectClient> Others() =>
        QBGameControllerBase.Game.Players.Where(player => player != QBGameControllerBase.LocalPlayer)
        .Select(player => QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId)).OfType<QBWorldObjectClient>();

    /// <summary>Whether another player is visible nearby.</summary>
    static bool IsTogether() => Others().Any(other => Vector3.Distance(other.WorldPosition, PlayAvatar!.WorldPosition) < 3);

    /// <summary>Whether the player controls the avatar. Presses "Play" as soon as possible while the world is still opening.</summary>
    static bool IsSteering()
    {
        if (!QBGameControllerBase.IsInitialized || Scenes.FindFirst<JoiningScreen>() is not null)
            return false;
        if (QBGameControllerBase.PlayModeUI is not { InLobbyState: true } screens)
            return true;
        if (Scenes.FindFirst<LobbyFlowMenu>() is { } menu and not LobbyStateController)
        {
            // On the screens between lobby and play, continues with the current choice, unless the player has just made another one.
            if (menu.Get<SpawnRoleSwitch>() is { IsWaiting: true })
                return false;
            // Teams with classes are joined with one of these, but the class screen hasn't opened yet.
            TeamMenu.Join(QBGameControllerBase.LocalPlayer, menu.SelectedTeam);
            menu.FindAbove<IUIStack>()?.Close(menu.Object);
        }
        screens.InLobbyState = false;
        return false;
    }

    /// <summary>
    /// Waits until the server has handled all previous messages. It handles them in order, and sends all notifications before the response.
    /// </summary>
    static IEnumerator Settle()
    {
        var requests = QBGameControllerBase.OperationRequests;
        requests.SendOnce(new SetFirstTimeEvent(FirstTimeEvent.NoEvent));
        return StageSteps.WaitFor(() => !requests.IsOperationPending(QBOperationCodes.SetFirstTimeEvent), "the server doesn't answer.");
    }

    // stand 10 5 -30 90: moves to a position in the world, and looks in a direction.
    static IEnumerator Stand(List<string> words)
    {
        var place = new Vector3(words.Number(1), words.Number(2), words.Number(3));
        if (PlayAvatar is not null)
        {
            AvatarSteps.Put(place, Rotations.FromAngles(0, words.Number(4), 0));
        }
        else if (Walking.OrNull() is { } motor)
        {
            motor.Transform.SetPose(place, Rotations.FromAngles(0, words.Number(4), 0));
            motor.Reset();
            MainCameraManager.Instance.CurrentCamera.OrNull()?.Reset();
        }
        else
        {
            // Builders fly, and look where their camera does.
            var avatar = QBGameControllerBase.WOCM.GetWorldObjectClient(QBGameControllerBase.LocalPlayer.WoId)!;
            (avatar.WorldPosition, avatar.WorldEulerAngles) = (place, new(0, words.Number(4), 0));
            if (MainCameraManager.Instance.CurrentCamera.OrNull() is JetPackCamera eyes)
                eyes.LookAt(eyes.Transform.Position + avatar.Transform.Forward);
        }
        yield return null;
    }

    // away 4: as if the player had been idle for this many minutes.
    static IEnumerator BeAway(List<string> words)
    {
        QBGameControllerBase.GetModule<FlowModule>().AwayMonitor!.IdleSeconds = words.Number(1) * 60;
        yield return null;
    }

    // view -110 45 -130 60 8: looks from that position, whatever the player does. The angles are to the right and down.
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

    /// <summary>The speakers in the world that are audible here.</summary>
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

    /// <summary>A rocket explosion where the player looks.</summary>
    static IEnumerator Explode()
    {
        var eye = Camera.Main!.Transform;
        var himself = QBGameControllerBase.WOCM.GetWorldObjectClient(QBGameControllerBase.SpawnRoleDataMediatorLocal.WoId.Value)
            ?.WorldIDsRecursive();
        if (!CollisionDetection.QBHit(new(eye.Position, eye.Forward), out var hit, Camera.Main!.Far, himself, (int)LayerFlags.Default))
            throw new StageException("there is no object to hit.");
        SharedWorldObjectGameplayFunctions.Explosion.Explode(TemplatePool.Instance.ParticleExplosion, hit.Point,
            damageValue: 100, damageRadius: 3,
            shockwaveAcceleration: 20, local: false, new(RuntimeEventType.Bazooka, hit.Point, hit.Normal), new HashSet<int>());
        yield return null;
    }

    /// <summary>Simulates a bad connection until the client ends.</summary>
    /// <param name="milliseconds">Round trip time.</param>
    /// <param name="loss">In percent.</param>
    static void UseLossyProxy(int milliseconds, float loss) =>
        QBNetworkGame.Detour =
            server => new LossyUdpProxy(int.Parse(server.Split(':')[^1], CultureInfo.InvariantCulture), loss / 100, milliseconds * 2 / 5,
                milliseconds * 3 / 5).Address;

    // join sample play as One in de_DE: world, mode (play, edit or avatar), player and language; without a player, a guest. "with
    // membership" and "new" are for StageRunner.
    static IEnumerator Join(GameLauncher launcher, List<string> words)
    {
        var mode = words.Word(2) switch
        {
            "play" => QBGameMode.Play,
            "edit" => QBGameMode.Edit,
            "avatar" => QBGameMode.CharacterEditor,
            _ => throw new StageException($"there is no mode \"{words[2]}\"."),
        };
        if (words.IndexOf("over") is var road and > 2)
            UseLossyProxy((int)words.Number(road + 1), words.Number(road + 2));
        string? After(string word) => words.IndexOf(word) is var at and > 2 ? words.Word(at + 1) : null;
        var load = launcher.Enter(new SessionRequest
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
