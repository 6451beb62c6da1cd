/*
 * Simulates playback of an object's movement without a server, by feeding hand-made packages to a
 * QBNetworkListener and asking it for the position at a chosen time. Walk produces the packages of
 * a whole movement with random delays and losses, and the first test plays them frame by frame,
 * 600 ms behind. The other tests each set up one awkward order of packages and check a single
 * position. Passenger and Platform replace the search for moving ground with fixed answers.
 */
using System.Numerics;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.World;

/// <summary>Interpolation of another player's object when messages are lost or late.</summary>
public sealed class PlaybackTest : IDisposable
{
    /// <summary>
    /// The object moves at 8 units per second, which is 1.6 units between messages. It stops at a
    /// place that isn't a multiple of this, so the last stretch is shorter than the others.
    /// </summary>
    const float Speed = 8, Stop = 21.7f;
    /// <summary>
    /// All in milliseconds. The shown time is Delay behind the current one, which leaves room for
    /// about three messages.
    /// </summary>
    const int Frame = 16, Delay = 600, Interval = 200;

    public void Dispose() => Scenes.Clear();

    /// <param name="maxSpeed">Maximum visible speed, relative to the real speed.</param>
    [Theory]
    [InlineData(0, 1.01f, 0)]
    [InlineData(0.05, 1.3f, -0.2f)]
    [InlineData(0.4, 5, -2)]
    public void Interpolation_MessagesLostOrLate_StaysSmoothAndEndsAtStop(double loss, float maxSpeed, float minSpeed)
    {
        // Each seed gives different losses and delays. A failure names its seed, so the same case
        // can be repeated.
        for (int seed = 0; seed < 200; seed++)
        {
            var random = new Random(seed);
            var messages = Walk(random, loss);
            var wo = new QBGroup(Records.Of(1), Records.Nobody);
            QBNetworkListener? listener = null;
            float before = 0, largest = 0, back = 0;
            // The object reaches its end at about 3713 ms and the stop is dated 4000, so there are
            // more than three seconds left for resending and showing it.
            for (int now = 0; now < 8000; now += Frame)
            {
                while (messages.TryPeek(out _, out int arrival) && arrival <= now)
                {
                    var message = messages.Dequeue();
                    // The first message creates the listener. It is dropped once it asks to be
                    // removed, and a message after that would need a new one.
                    if (listener is null)
                        listener = new(wo, message, now - Delay);
                    else
                        listener.AddTransformPackage(message);
                }
                listener?.UpdateTransform(now - Delay);
                if (listener?.RemoveFromUpdate == true)
                    listener = null;
                // The step of a single frame shows both jumps, as a large value, and movement
                // backwards, as a negative one.
                float step = wo.Position.X - before;
                (before, largest, back) = (wo.Position.X, Math.Max(largest, step), Math.Min(back, step));
            }
            // The step of an even movement: 8 * 16 / 1000 = 0.128 units. With a maxSpeed of 1.3, a
            // frame may move the object by up to 0.166.
            float even = Speed * Frame / 1000;
            Assert.True(largest <= maxSpeed * even && back >= minSpeed * even,
                $"Seed {seed}: from {back / even} to {largest / even} times its speed");
            // The end is exact and the listener has gone, even if the stop had to be resent.
            Assert.Equal(Stop, wo.Position.X);
            Assert.Null(listener);
        }
    }

    [Fact]
    public void Interpolation_StopArrivesLate_ContinuesMovement()
    {
        var wo = new QBGroup(Records.Of(1), Records.Nobody);
        var listener = new QBNetworkListener(wo, new(new(1, 0, 0), Quaternion.Identity, 1000, TransformPackageType.Interpolate), 500);
        listener.AddTransformPackage(new(new(2, 0, 0), Quaternion.Identity, 1400, TransformPackageType.Interpolate));
        // This stop is dated 1200 but arrives after the message of 1400, so the object has already
        // moved on.
        listener.AddTransformPackage(new(new(1, 0, 0), Quaternion.Identity, 1200, TransformPackageType.Stop));
        listener.UpdateTransform(1200);
        // 1200 is halfway between the messages of 1000 and 1400, so X is halfway between 1 and 2.
        // If the old stop were used, X would be 1 and the listener would be finished.
        Assert.Equal(1.5f, wo.Position.X, 0.001f);
        Assert.False(listener.RemoveFromUpdate);
    }

    /// <summary>
    /// When a message from a player who has jumped onto a fast platform is shown, the platform has already moved on. If the next message
    /// was late, the others saw the player fly past it.
    /// </summary>
    [Theory]
    [InlineData(1, 2)]
    [InlineData(2, 1)]
    [InlineData(2, 3)]
    public void Interpolation_MessageLateAfterChangeOfGround_StopsThere(float before, float after)
    {
        var wo = new Passenger();
        var listener = new QBNetworkListener(wo, new(new(before, 0, 0), Quaternion.Identity, 1000, TransformPackageType.Interpolate), 800);
        listener.AddTransformPackage(new(new(after, 0, 0), Quaternion.Identity, 1200, TransformPackageType.Interpolate));
        listener.UpdateTransform(1000);
        // This is 150 ms after the newest message. Continuing at the same speed from 1 to 2 would
        // give 2.75, but the object must stay where the newest message puts it.
        listener.UpdateTransform(1350);
        // On a platform, its current position counts and not the one in the message: 10 for a
        // message at 2, and 20 for one at 3. At 1 there is no platform, so the position of the
        // message is used.
        Assert.Equal(wo.FindRide(new(after, 0, 0), 1200, null)?.Position?.X ?? after, wo.Position.X);
    }

    /// <summary>The messages of an object that moves and stops, ordered by their arrival time.</summary>
    static PriorityQueue<NetworkTransformPackage, int> Walk(Random random, double loss)
    {
        var messages = new PriorityQueue<NetworkTransformPackage, int>();
        int newest = 0;
        // Only the stop ends this loop, one interval after the object has reached its end.
        for (int time = 1000; ; time += Interval)
        {
            float place = Math.Min(Speed * (time - 1000) / 1000, Stop);
            // Compares the place one interval earlier. With these numbers, the message of 3800
            // already has the final place but is still an ordinary one, and the stop follows at
            // 4000.
            bool hasStopped = Speed * (time - Interval - 1000) / 1000 >= Stop;
            int arrival = time + random.Next(20, 200);
            if (hasStopped)
            {
                // Resent until it has arrived.
                while (random.NextDouble() < loss)
                    arrival += 100;
                messages.Enqueue(new(new(place, 0, 0), Quaternion.Identity, time, TransformPackageType.Stop), arrival);
                return messages;
            }
            // Messages that arrive after a newer one are dropped.
            if (random.NextDouble() >= loss && arrival > newest)
                messages.Enqueue(new(new(place, 0, 0), Quaternion.Identity, time, TransformPackageType.Interpolate), newest = arrival);
        }
    }

    /// <summary>There are platforms at 2 and 3 m, which have moved on since.</summary>
    sealed class Passenger() : QBGroup(Records.Of(1), Records.Nobody)
    {
        readonly Platform[] platforms = [new(10), new(20)];

        /// <summary>
        /// Works for positions below 4: those from 2 on use the first platform, and those from 3 on
        /// the second.
        /// </summary>
        public override IMovingAnchor? FindRide(Vector3 position, int serverMilliseconds, IMovingAnchor? before) =>
            position.X < 2 ? null : platforms[(int)position.X - 2];
    }

    sealed class Platform(float now) : IMovingAnchor
    {
        /// <summary>
        /// Doesn't depend on the time of the message, as if the platform had moved there since.
        /// </summary>
        public Vector3? Position => new Vector3(now, 0, 0);

        public object Carrier => this;
    }
}
