using System.Collections;
using Pavuro.Client.Avatar;
using Pavuro.Client.Logic;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>What scripts can say about levers, links and the like.</summary>
static class LogicSteps
{
    /// <summary>Clients that are asked at about the same time meet at such a moment of the logic.</summary>
    const int MeetingMilliseconds = 1000;

    static readonly List<string> seconds = [];
    static LogicObjectManager? watched;
    static int? knownBefore;

    static QBAvatarLocal Player => QBGameControllerBase.LocalPlayerOrNone?.PlayAvatar ?? throw new StageException("nobody plays here.");

    internal static void Register()
    {
        StageSteps.Values["logic"] = Describe;
        StageSteps.Register("use", (_, _) => Use());
        StageSteps.Register("hit", (_, _) => Hit());
    }

    /// <summary>The nearest thing that can be used from here, as soon as there is one.</summary>
    static IEnumerator Use()
    {
        var hands = Player.SceneObject.Get<UseInteractorHandler>()!;
        for (var search = StageSteps.Search(); !hands.Use();)
            yield return search.MoveNext() ? null : throw new StageException("there is nothing to use.");
    }

    /// <summary>What the player looks at, as with a weapon.</summary>
    static IEnumerator Hit()
    {
        var eye = Camera.Main!.Transform;
        var himself = Player.WorldIDsRecursive();
        if (!CollisionDetection.QBHit(new(eye.Position, eye.Forward), out var hit, Camera.Main!.Far, himself, (int)LayerFlags.Default)
            || QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId)?.GetHitInteractionHandlingWO()?.InteractionDataHandlerBase.OrNone()
                is not { } target)
            throw new StageException("there is nothing to hit.");
        target.HandleInteraction(new(InteractionPackageType.RailGunHit), local: false);
        yield break;
    }

    /// <summary>
    /// The next full second of the logic, and all since this was last asked: equal on all clients that are in step. So one client
    /// may wait for the other, however long that takes, and both still tell of the same seconds.
    /// </summary>
    static string? Describe()
    {
        var logic = QBGameControllerBase.Game.LogicObjectManager;
        if (watched != logic)
        {
            watched = logic;
            seconds.Clear();
            logic.Computed += Look;
        }
        knownBefore ??= seconds.Count;
        if (seconds.Count == knownBefore)
            return null;
        string found = string.Join(", ", seconds);
        seconds.Clear();
        knownBefore = null;
        return found;
    }

    static void Look()
    {
        if (watched!.TimeStamp % MeetingMilliseconds == 0)
            seconds.Add($"{watched.Count} objects at {watched.TimeStamp} ms: {watched.GetDigest()}");
    }
}
