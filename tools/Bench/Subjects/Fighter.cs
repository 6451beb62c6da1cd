using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Bench;

/// <summary>
/// Somebody in the middle of a battle: he takes a weapon, runs to the others, shoots, is hit, dies, and comes back. He says all that a real
/// client says.
/// </summary>
sealed class Fighter(Walker walker, int number)
{
    const float Life = 9, Death = 2.5f, Run = 3;

    /// <summary>
    /// Seconds: between two looks around, two shots, two changes between running and standing, and two packages of the client.
    /// </summary>
    const float LookInterval = 0.8f, ShotInterval = 0.4f, StepInterval = 0.8f, ServiceInterval = 0.07f;

    static readonly byte[] hit = new InteractionData(InteractionPackageType.SixShooterHit, new Vector3(200, 0, 0)).ToByteArray();

    // Everybody is at another point of his life.
    readonly Vector3 home = new(number % 2 == 0 ? -44 : 44, 6, number % 2 == 0 ? -6 : 6);
    readonly Vector3 field = new((number % 2 == 0 ? -1 : 1) * (2 + number % 5), 6, number - 25);
    double bornAt = double.NegativeInfinity, lookAt, shootAt, stepAt, serviceAt;
    float health;
    bool isAlive, isFiring, isRunning;

    public Walker Walker => walker;

    public void Turn(double now, IReadOnlyList<Fighter> all)
    {
        if (double.IsNegativeInfinity(bornAt))
            bornAt = now - number * (Life + Death) / all.Count;
        double age = now - bornAt;
        if (age > Life + Death)
            bornAt = now;
        else if (age > Life && isAlive)
            Die(all[(number + 1) % all.Count]);
        else if (age < Life && !isAlive)
            Begin();
        if (isAlive)
            Fight(now, (float)Math.Min(1, age / Run), all);
        if (now < serviceAt)
            return;
        serviceAt = now + ServiceInterval;
        walker.Turn(isReporting: true);
    }

    public void BeHit()
    {
        if (isAlive)
            Tell("health", health = MathF.Max(1, health - 12.5f));
    }

    void Begin()
    {
        isAlive = true;
        walker.Jump(home);
        health = 100;
        walker.Send(new UpdateWorldObjectRunTimeData(walker.Figure, new() { { "health", 100f }, { "modifiers", new DataDictionary() } }));
        Tell("spawnRoleModeType", (int)SpawnRoleModeType.Playing);
        Tell("currentItem",
            new DataDictionary { { "type", (int)AvatarItemType.SixShooter }, { "variantId", 0 }, { "updateItemState", 0 } });
    }

    void Die(Fighter killer)
    {
        isAlive = isFiring = false;
        Tell("health", 0f);
        walker.Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
            new() { { 0, walker.Actor }, { 1, killer.Walker.Actor }, { 2, (byte)PlayerKilledByType.SixShooter } }));
        walker.Send(new PostNotification(NotificationType.Kill,
            new() { { 7, walker.Actor }, { 6, killer.Walker.Actor }, { 8, (byte)PlayerKilledByType.SixShooter } }));
        Tell("isFiring", false);
        Tell("currentItem", new DataDictionary { { "type", (int)AvatarItemType.Hand }, { "variantId", 0 }, { "updateItemState", 0 } });
        Tell("spawnRoleModeType", (int)SpawnRoleModeType.Dead);
    }

    void Fight(double now, float way, IReadOnlyList<Fighter> all)
    {
        walker.Position = Vector3.Lerp(home, field, way);
        if (now > lookAt)
        {
            lookAt = now + LookInterval;
            walker.Send(new UpdateWorldObjectRunTimeData(walker.Figure,
                new() { { "headRotationYaw", (float)(now % 1) }, { "headRotationPitch", (float)(now % 2) } }));
        }
        if (now > stepAt)
        {
            stepAt = now + StepInterval;
            isRunning = !isRunning;
            Tell("animation", new DataDictionary { { "state", isRunning ? "Run" : "Idle" }, { "timeStamp", 0 } });
        }
        if (way < 1 || now < shootAt)
            return;
        shootAt = now + ShotInterval;
        walker.Send(new UpdateLineOfFire(walker.Figure, walker.Position, Vector3.UnitX), Delivery.Sequenced);
        Tell("isFiring", isFiring = !isFiring);
        // Every second shot hits one of the other side.
        var enemy = all[(number + 1 + 2 * Random.Shared.Next(all.Count / 2)) % all.Count];
        if (!isFiring || !enemy.isAlive)
            return;
        walker.Send(new CallWorldObject(enemy.Walker.Figure, new() { { (byte)PackageType.Interaction, hit } }));
        enemy.BeHit();
    }

    void Tell(string name, object value) => walker.Send(new UpdateWorldObjectRunTimeData(walker.Figure, new() { { name, value } }));
}
