/*
 * Checks how poses of avatars and objects travel between a real client, hosted by RunningGame, and
 * a SimulatedClient on the same server. xUnit creates an instance for each test, so each one gets
 * its own server and its own TestClock, which tests advance by hand to decide when a pose is due.
 * A test joins the real client first, then the simulated one, and waits until the real client
 * knows the object before it reads its position. The first test puts a LossyUdpProxy between
 * client and server and checks both directions; the others examine teleports, late poses and quick
 * changes of owner.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.World;

/// <summary>Movement between players, over a connection that loses 5% of all packets.</summary>
public sealed class MovingObjectsTest : IDisposable
{
    /// <summary>
    /// The avatar moves at 8 units per second for 2 seconds. Delay is how many seconds the shown
    /// position is expected to lag behind the reported one.
    /// </summary>
    const float Speed = 8, Seconds = 2, Delay = 0.6f;
    /// <summary>
    /// Both are milliseconds of the test clock.
    /// </summary>
    const int Frame = 10, BetweenReports = 200;

    // Wraps around during the test.
    readonly TestClock clock = new();
    readonly RunningGame run;

    /// <summary>
    /// The count of milliseconds overflows to negative values once 1000 ms have passed, and the
    /// loop of the first test alone passes more than 3000.
    /// </summary>
    public MovingObjectsTest() => run = new(options => (options.Clock, options.ClockStart) = (clock, int.MaxValue - 1000));

    public void Dispose() => run.Dispose();

    [Fact]
    public void Avatars_PacketsLost_MoveEvenlyAndStopAtOwnersPosition()
    {
        using var service = new SessionService(run.Server);
        using var proxy = new LossyUdpProxy(int.Parse(run.Server.GameAddress.Split(':')[1]), loss: 0.05, shortest: 20, longest: 80);
        // Only the address in the session changes, so the client connects to the proxy while the
        // simulated client still talks to the server directly.
        service.Change = session => session["serverIP"] = proxy.Address;
        run.StartWith(service.Redirect(run.Server.CreateSessionPackage(new() { Player = "One" })));
        run.UntilPlaying();
        // The client takes the time straight from the server, so the measured lag doesn't depend
        // on an estimate made over the lossy connection.
        ServerTime.Clock = () => run.Server.Time;
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.WOCM.Contains(other.AvatarId));

        var seen = QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId)!;
        var own = (QBAvatarLocal)QBGameControllerBase.WOCM.GetWorldObjectClientWhere(wo => wo is QBAvatarLocal)!;
        // Otherwise physics would move the avatar.
        own.RigidBody.Enabled = false;
        // The other avatar travels 16 units along X while the own one rises by 3, so both
        // directions are tested in the same loop.
        Vector3 start = seen.Position, ownStart = own.Position, goal = start + new Vector3(Speed * Seconds, 0, 0),
            ownGoal = ownStart + new Vector3(0, 3, 0);

        // The largest step backwards, as a negative number, and the largest distance from the
        // ideal course.
        float before = start.X, back = 0, farthestOff = 0;
        // Stop is reported at 2200 ms, one interval after the movement has ended at 2000. Another
        // 1000 ms leave time to show it, as it appears about 600 ms late.
        for (int time = 0, stop = (int)(Seconds * 1000) + BetweenReports; time <= stop + 1000; time += Frame, clock.Pass(Frame))
        {
            // From 2000 ms on this stays 1, so the last two reports, at 2000 and 2200 ms, have the
            // same position and differ only in their type.
            float part = Math.Min(time / 1000f / Seconds, 1);
            own.Position = Vector3.Lerp(ownStart, ownGoal, part);
            if (time <= stop && time % BetweenReports == 0)
            {
                other.ReportPose(Vector3.Lerp(start, goal, part),
                    time == stop ? TransformPackageType.Stop : TransformPackageType.Interpolate);
                // Gives the message time to arrive, unless it is lost.
                other.Settle();
                run.Settle();
            }
            run.Frames(1);
            back = Math.Min(back, seen.Position.X - before);
            before = seen.Position.X;
            // The ideal course is the reported one, shifted by Delay. At 1600 ms, the avatar
            // should be 8 * (1.6 - 0.6) = 8 units from its start, and from 2600 ms on it stays at
            // 16.
            farthestOff = Math.Max(farthestOff, Math.Abs(before - start.X - Speed * Math.Clamp(time / 1000f - Delay, 0, Seconds)));
        }
        run.Settle();
        other.Settle();

        Assert.InRange(back, -0.1f, 0);
        // At most a quarter of a second behind: lost packets neither stop the avatar nor make it jump.
        Assert.InRange(farthestOff, 0, Speed * 0.25f);
        // This is exact, without a tolerance: however uneven the way was, the stop has to end at
        // the reported position.
        Assert.Equal(goal, seen.Position);
        var heard = HeardOfOwn();
        Assert.Equal(ownGoal, heard[^1].Position);
        Assert.Equal(TransformPackageType.Stop, heard[^1].Type);
        // At most five messages per second, and no more after the stop.
        Assert.InRange(heard.Length, 6, 12);

        WorldObjectUpdated[] HeardOfOwn() => [.. other.Received<WorldObjectUpdated>().Where(data => data.Object == own.Id)];
    }

    [Fact]
    public void Avatar_Teleported_AppearsAtTargetWithoutInterpolation()
    {
        run.Join("One");
        ServerTime.Clock = () => run.Server.Time;
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.WOCM.Contains(other.AvatarId));
        var own = (QBAvatarLocal)QBGameControllerBase.WOCM.GetWorldObjectClientWhere(wo => wo is QBAvatarLocal)!;
        own.SetTransform(own.Position + new Vector3(50, 0, 0), Quaternion.Identity);
        run.Until(() =>
        {
            // The simulated client only receives messages when it is serviced, so the condition
            // has to do it on each try.
            other.Peer.Service();
            return other.Received<WorldObjectUpdated>().Any(data => data.Object == own.Id && data.Type == TransformPackageType.Teleport);
        });

        var seen = QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId)!;
        var (start, goal) = (seen.Position, seen.Position + new Vector3(50, 0, 0));
        // This gives the client an earlier pose. Without one there would be nothing to interpolate
        // from, and the test would pass even if teleports were treated like other movements.
        other.ReportPose(start, TransformPackageType.Interpolate);
        other.Settle();
        clock.Pass(BetweenReports);
        other.ReportPose(goal, TransformPackageType.Teleport);
        run.Until(() =>
        {
            clock.Pass(Frame);
            // Checked on each try: the avatar is either at its start or exactly at the goal. A
            // position 25 units along the way would mean that the teleport was interpolated.
            Assert.True(Vector3.Distance(seen.Position, start) < 0.1f || seen.Position == goal, $"{seen.Position}");
            return seen.Position == goal;
        });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ReleasedObject_OlderPoseArrivesLate_KeepsFinalPosition(bool isLockedNext)
    {
        run.Join("One", QBGameMode.Edit);
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        int id = other.Create(BuiltInItem.Group, other.World.RootIdWo)!.Value;
        // Taking and then releasing the object with a transform makes (1, 2, 3) its final
        // position. Actor 0 stands for no owner.
        other.Ask(new TransferOwnership(id, other.Actor, HasTransform: false));
        other.Ask(new TransferOwnership(id, 0, HasTransform: true, new(1, 2, 3), Quaternion.Identity));
        run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectClient(id) is { Position: var place } && place == new Vector3(1, 2, 3));
        if (isLockedNext)
        {
            // Like a builder who groups it.
            other.Ask(new LockHierarchy(id, true));
            run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectClient(id)!.OwnerActorNr == other.Actor);
        }
        // Handing the pose to the manager directly imitates a message from before the release that
        // arrives only now. Its time is 1000 ms in the past, so it would be shown at once if it
        // were accepted.
        QBGameControllerBase.Game.TransformNetworkManager.AddTransformPackage(id,
            new(new(9, 9, 9), Quaternion.Identity, QBNetworkGame.ServerTimeInMilliSeconds - 1000, TransformPackageType.Interpolate));
        run.Frames(10);
        Assert.Equal(new Vector3(1, 2, 3), QBGameControllerBase.WOCM.GetWorldObjectClient(id)!.Position);
    }

    [Fact]
    public void ReleasedObject_TakenAndMovedDuringLongFrame_IsShownAtNewPosition()
    {
        run.Join("One", QBGameMode.Edit);
        ServerTime.Clock = () => run.Server.Time;
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        int id = other.Create(BuiltInItem.Group, other.World.RootIdWo)!.Value;
        run.Until(() => QBGameControllerBase.WOCM.Contains(id));
        // The real client runs no frames between these requests, so it finds the release, the new
        // owner and the new pose together. The pose at (4, 5, 6) must win over the position of the
        // release.
        other.Ask(new TransferOwnership(id, other.Actor, HasTransform: false));
        other.Ask(new TransferOwnership(id, 0, HasTransform: true, new(1, 2, 3), Quaternion.Identity));
        other.Ask(new TransferOwnership(id, other.Actor, HasTransform: false));
        other.Send(new UpdateWorldObject(id, run.Server.Time, new(4, 5, 6), QuaternionCompression.ToBytes(Quaternion.Identity),
            TransformPackageType.Stop));
        other.Settle();
        // This is longer than the delay of the interpolation, so the last pose is due in the next
        // frames.
        clock.Pass(1000);
        run.Settle();
        run.Frames(10);
        Assert.Equal(new Vector3(4, 5, 6), QBGameControllerBase.WOCM.GetWorldObjectClient(id)!.Position);
    }
}
