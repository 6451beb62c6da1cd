using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.World;

/// <summary>Players see each other move, over a road on which a twentieth of the packages gets lost.</summary>
public sealed class MovingObjectsTest : IDisposable
{
    const float Speed = 8, Seconds = 2, Delay = 0.6f;

    // The clock wraps around meanwhile.
    readonly RunningGame run = new(options => options.ClockStart = int.MaxValue - 3000);

    public void Dispose() => run.Dispose();

    [Fact]
    public void Each_sees_the_other_walk_evenly_and_stop_where_he_stopped()
    {
        using var service = new SessionService(run.Server);
        using var road = new LossyRoad(int.Parse(run.Server.GameAddress.Split(':')[1]), loss: 0.05, shortest: 20, longest: 80);
        service.Change = session => session["serverIP"] = road.Address;
        run.StartWith(service.Redirect(run.Server.CreateSessionPackage(new() { Player = "One" })));
        run.UntilPlaying();
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.WOCM.Contains(other.Figure));

        var seen = QBGameControllerBase.WOCM.GetWorldObjectClient(other.Figure)!;
        var own = (QBAvatarLocal)QBGameControllerBase.WOCM.GetWorldObjectClientWhere(wo => wo is QBAvatarLocal)!;
        // Its player would walk it elsewhere.
        own.RigidBody.Enabled = false;
        Vector3 start = seen.Position, ownStart = own.Position, goal = start + new Vector3(Speed * Seconds, 0, 0),
            ownGoal = ownStart + new Vector3(0, 3, 0);

        long begin = Stopwatch.GetTimestamp(), lastReport = 0;
        float before = start.X, expected = start.X, back = 0, farthestOff = 0;
        double lastTurn = 0, longestTurn = 0;
        run.Until(() =>
        {
            double time = Stopwatch.GetElapsedTime(begin).TotalSeconds;
            (lastTurn, longestTurn) = (time, Math.Max(longestTurn, time - lastTurn));
            float part = (float)Math.Min(time / Seconds, 1);
            own.Position = Vector3.Lerp(ownStart, ownGoal, part);
            if (time * 1000 - lastReport >= 200 && lastReport < Seconds * 1000 + 200)
            {
                lastReport = (long)(time * 1000);
                other.ReportPose(Vector3.Lerp(start, goal, part),
                    lastReport >= Seconds * 1000 + 200 ? TransformPackageType.Stop : TransformPackageType.Interpolate);
            }
            other.Peer.Service();

            back = Math.Min(back, seen.Position.X - before);
            before = seen.Position.X;
            // What is seen belongs to some moment since the last look, which may be long ago on a busy machine.
            float earlier = expected;
            expected = start.X + Speed * (float)Math.Clamp(time - Delay, 0, Seconds);
            farthestOff = Math.Max(farthestOff, Math.Abs(before - Math.Clamp(before, earlier, expected)));
            return time > Seconds + 1.2 && seen.Position == goal && HeardOfOwn().Any(data => data.Type == TransformPackageType.Stop);
        });

        Assert.InRange(back, -0.1f, 0);
        // A quarter of a second on the way: nothing that is lost stops it or makes it jump. What a busy machine keeps from being told in
        // time can't be seen.
        Assert.InRange(farthestOff, 0, Speed * (0.25f + (float)longestTurn));
        var heard = HeardOfOwn();
        Assert.Equal(ownGoal, heard[^1].Position);
        Assert.Equal(TransformPackageType.Stop, heard[^1].Type);
        // At most five a second, and nothing more after the stop.
        Assert.InRange(heard.Length, 6, 15);

        WorldObjectUpdated[] HeardOfOwn() => [.. other.Heard<WorldObjectUpdated>().Where(data => data.Object == own.Id)];
    }

    [Fact]
    public void Who_was_put_somewhere_else_is_seen_there_without_flying()
    {
        run.Join("One");
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.WOCM.Contains(other.Figure));
        var own = (QBAvatarLocal)QBGameControllerBase.WOCM.GetWorldObjectClientWhere(wo => wo is QBAvatarLocal)!;
        own.SetTransform(own.Position + new Vector3(50, 0, 0), Quaternion.Identity);
        run.Until(() =>
        {
            other.Peer.Service();
            return other.Heard<WorldObjectUpdated>().Any(data => data.Object == own.Id && data.Type == TransformPackageType.Teleport);
        });

        var seen = QBGameControllerBase.WOCM.GetWorldObjectClient(other.Figure)!;
        var (start, goal) = (seen.Position, seen.Position + new Vector3(50, 0, 0));
        other.ReportPose(start, TransformPackageType.Interpolate);
        run.Frames(15);
        other.ReportPose(goal, TransformPackageType.Teleport);
        run.Until(() =>
        {
            Assert.True(Vector3.Distance(seen.Position, start) < 0.1f || seen.Position == goal, $"{seen.Position}");
            return seen.Position == goal;
        });
    }

    [Fact]
    public void What_a_builder_let_go_stays_where_he_said_though_an_older_word_of_him_comes_late()
    {
        run.Join("One", QBGameMode.Edit);
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        int id = other.Create(BuiltInItem.Group, other.World.RootIdWo)!.Value;
        other.Ask(new TransferOwnership(id, other.Actor, HasTransform: false));
        other.Ask(new TransferOwnership(id, 0, HasTransform: true, new(1, 2, 3), Quaternion.Identity));
        run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectClient(id) is { Position: var place } && place == new Vector3(1, 2, 3));
        QBGameControllerBase.Game.TransformNetworkManager.AddTransformPackage(id,
            new(new(9, 9, 9), Quaternion.Identity, QBNetworkGame.ServerTimeInMilliSeconds - 1000, TransformPackageType.Interpolate));
        run.Frames(10);
        Assert.Equal(new Vector3(1, 2, 3), QBGameControllerBase.WOCM.GetWorldObjectClient(id)!.Position);
    }
}
