using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;
using System.Security.Cryptography;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

/// <summary>
/// Sends every operation that there is, with whatever fits into it. It may be done or refused, but nothing else may come of it.
/// </summary>
public class NonsenseTest
{
    static readonly string[] texts = ["", "type", "itemType", "team", "BlueprintData", "spawnRoleModeType", "../x",
        "\ud800<size=99>", new('x', 5000)];
    static readonly float[] numbers = [0, 1, -1, 0.1f, 90, float.Epsilon, 1e9f, float.MaxValue];

    static readonly Type[] operations = [.. typeof(IOperation).Assembly.GetTypes().Where(type => type.IsAssignableTo(typeof(IOperation))
        && !type.IsInterface && type != typeof(JoinGame) && type != typeof(Syncronize))];

    readonly Random random = new(1);
    int[] ids = [];

    [Theory]
    [InlineData(QBGameMode.Play)]
    [InlineData(QBGameMode.Edit)]
    [InlineData(QBGameMode.CharacterEditor)]
    public void No_operation_fails_whatever_is_in_it(QBGameMode mode)
    {
        var failures = new ConcurrentQueue<string>();
        using var server = new TestServer(options =>
        {
            options.SampleWorld = SimulatedClient.IslandWithGate;
            options.Log = line =>
            {
                if (line.Contains("failed.") || line.Contains("cleanly"))
                    failures.Enqueue(line);
            };
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann", mode);
        var account = server.Server.Profiles.Find("Ann")!;
        string before = Belongings();
        var send = typeof(SimulatedClient).GetMethod(nameof(SimulatedClient.Send))!;
        for (int visit = 0; visit < 5; visit++)
        {
            // Guests only play.
            using var eve = SimulatedClient.Join(server.Server, mode == QBGameMode.Play && visit % 2 == 1 ? null : "Eve", mode);
            ids = [eve.Figure, ann.Figure, eve.Actor, ann.Actor, 0, -1, int.MaxValue, .. eve.World.WorldObjects.Keys,
                .. eve.World.Prototypes.Keys];
            for (int round = 0; round < 20; round++)
            {
                foreach (var operation in operations)
                    send.MakeGenericMethod(operation).Invoke(eve, [Make(operation), Delivery.Reliable]);
                eve.Ask(new UpdateGold());
            }
        }
        Assert.Empty(failures);
        // Nor does anybody else have more or less, or look otherwise.
        Assert.Equal(before, Belongings());

        string Belongings() => string.Join('\n', server.Server.Get<AvatarStore>().OwnedBy(account.Value).Select(avatar =>
            $"{JsonText.Of(avatar.Value)} {Convert.ToHexString(SHA256.HashData(server.Server.Get<AvatarStore>().BodyOf(avatar.Value.Id)))}")
            .Append(
                $"{account.Value.User.Gold} gold, level {account.Value.Level}, {account.Value.Xp} XP, as {account.Value.ActiveAvatar}"));
    }

    /// <summary>Where somebody plays, and goes on playing.</summary>
    [Theory]
    [InlineData(QBGameMode.Play)]
    [InlineData(QBGameMode.Edit)]
    public void What_fits_into_no_operation_ends_with_its_sender(QBGameMode mode)
    {
        var log = new ConcurrentQueue<string>();
        using var server = new TestServer(options =>
        {
            options.SampleWorld = SimulatedClient.IslandWithGate;
            options.Log = log.Enqueue;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann", mode);
        for (int visit = 0; visit < 5; visit++)
        {
            using var eve = SimulatedClient.Join(server.Server, mode == QBGameMode.Play ? null : "Eve", mode);
            ids = [eve.Figure, ann.Figure, eve.Actor, ann.Actor, 0, -1, .. eve.World.WorldObjects.Keys];
            for (int round = 0; round < 20 && eve.Peer.IsConnected; round++)
            {
                foreach (var operation in operations)
                    eve.Peer.SendOperation(operation.GetCustomAttribute<OperationAttribute>()!.Code, MakeTable(operation));
                eve.Ask(new UpdateGold());
            }
        }
        ann.Ask(new UpdateGold());
        Assert.DoesNotContain(log, line => line.Contains("close") || line.Contains("failed.") || line.Contains("has to go"));
    }

    /// <summary>Something under each of the keys that the operation and its answer have.</summary>
    ParameterTable MakeTable(Type operation)
    {
        var answer = operation.GetInterfaces().FirstOrDefault(part => part.IsGenericType)?.GetGenericArguments()[0];
        var table = new ParameterTable();
        foreach (var parameter in new[] { operation, answer }.OfType<Type>()
            .SelectMany(type => type.GetConstructors().SelectMany(constructor => constructor.GetParameters())))
            if (parameter.GetCustomAttribute<KeyAttribute>() is { } key && random.Next(10) > 0)
                table[key.Key] = random.Next(3) == 0 && parameter.ParameterType is { IsPrimitive: true } type ? Make(type) : MakeValue(depth: 0);
        return table;
    }

    object? Make(Type type) => type switch
    {
        _ when Nullable.GetUnderlyingType(type) is { } inner => random.Next(3) == 0 ? null : Make(inner),
        _ when type == typeof(int) => Any(ids),
        _ when type == typeof(bool) => random.Next(2) == 0,
        _ when type == typeof(byte) => (byte)random.Next(256),
        _ when type == typeof(float) => Any(numbers),
        _ when type == typeof(string) => Any(texts),
        _ when type == typeof(Vector3) => new Vector3(Any(numbers), Any(numbers), Any(numbers)),
        _ when type == typeof(Quaternion) => random.Next(4) == 0 ? new(Any(numbers), 0, 0, 0) : Quaternion.Identity,
        _ when type == typeof(object) => MakeValue(depth: 0),
        _ when type == typeof(DataDictionary) => MakeData(depth: 0),
        _ when type == typeof(ParameterTable) =>
            new ParameterTable { { (byte)random.Next(4), MakeValue(depth: 0) }, { (byte)random.Next(4, 12), MakeValue(depth: 0) } },
        _ when type == typeof(OrderedDictionary<int, int>) => new OrderedDictionary<int, int> { { Any(ids), Any(ids) } },
        { IsEnum: true } => Enum.ToObject(type, random.Next(40)),
        { IsArray: true } => MakeArray(type.GetElementType()!),
        _ => MakeRecord(type.GetConstructors().MaxBy(constructor => constructor.GetParameters().Length)!),
    };

    object MakeRecord(ConstructorInfo constructor) =>
        constructor.Invoke([.. constructor.GetParameters().Select(parameter => Make(parameter.ParameterType))]);

    Array MakeArray(Type type)
    {
        var array = Array.CreateInstance(type, random.Next(4) == 0 ? 60 : 2);
        for (int i = 0; i < array.Length; i++)
            array.SetValue(Make(type), i);
        return array;
    }

    DataDictionary MakeData(int depth)
    {
        var data = new DataDictionary();
        for (int i = random.Next(4); i >= 0; i--)
            data[Any(texts)] = MakeValue(depth);
        return data;
    }

    object MakeValue(int depth) => random.Next(6) switch
    {
        0 when depth < 9 => MakeData(depth + 1),
        1 => Any(numbers),
        2 => Any(texts),
        3 => (byte)random.Next(256),
        4 => random.Next(2) == 0,
        _ => Any(ids),
    };

    T Any<T>(T[] values) => values[random.Next(values.Length)];
}
