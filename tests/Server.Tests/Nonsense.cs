/*
 * Builds operations by reflection and sends them through a simulated client, to find input that
 * the server can't handle. A test creates one instance per visit, calls one of the two sending
 * methods Rounds times and then CheckResponses, which relies on exactly that number. Make creates
 * a value for a given type and calls itself through records, arrays and nullable types, while
 * MakeValue ignores the expected type. All choices come from one random generator with the given
 * seed, so the order of calls influences what is sent.
 */
using System.Numerics;
using System.Reflection;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

/// <summary>Sends what a modified client could send: every operation, with valid values and with invalid ones.</summary>
sealed class Nonsense(SimulatedClient sender, int seed, params int[] others)
{
    /// <summary>Per visit. Clients that send much more at once are disconnected.</summary>
    public const int Rounds = 20;

    /// <summary>Each visit sends 2,500 operations. The variable PAVURO_VISITS sets a larger number for longer runs.</summary>
    public static readonly int Visits = int.Parse(Environment.GetEnvironmentVariable("PAVURO_VISITS") ?? "4");

    /// <summary>
    /// Found by reflection, so a new operation in that assembly takes part without a change here.
    /// </summary>
    static readonly Type[] operations = [.. typeof(IOperation).Assembly.GetTypes().Where(type => type.IsAssignableTo(typeof(IOperation))
        && !type.IsInterface && type != typeof(JoinGame) && type != typeof(Syncronize))];

    /// <summary>
    /// Looked up by name alone, which throws if Send gets a public overload. Invoke doesn't fill in
    /// optional parameters, so callers pass the delivery too.
    /// </summary>
    static readonly MethodInfo send = typeof(SimulatedClient).GetMethod(nameof(SimulatedClient.Send))!;

    static readonly string[] texts = ["", "type", "itemType", "team", "BlueprintData", "spawnRoleModeType", "../x",
        "\ud800<size=99>", new('x', 5000)];

    /// <summary>
    /// Has no infinity itself, but MakeLike multiplies with these values, and 90 times
    /// float.MaxValue overflows to infinity.
    /// </summary>
    static readonly float[] numbers = [0, 1, -1, 0.1f, 90, float.Epsilon, 1e9f, float.MaxValue];

    readonly Random random = new(seed);

    /// <summary>
    /// Copied when the instance is created. Objects that appear in the world during the visit are
    /// not among them.
    /// </summary>
    readonly int[] ids = [sender.AvatarId, sender.Actor, 0, -1, int.MaxValue, .. others, .. sender.World.WorldObjects.Keys,
        .. sender.World.Prototypes.Keys];

    /// <summary>Sends each operation once, with values of the right types.</summary>
    public void SendWhatFits()
    {
        foreach (var operation in operations)
            send.MakeGenericMethod(operation).Invoke(sender, [Make(operation), Delivery.Reliable]);
        // Ask returns a response, so the next round starts after the server has answered instead
        // of piling up on this one.
        sender.Ask(new UpdateGold());
    }

    /// <summary>Sends each operation once, with any values for its keys and those of its response.</summary>
    public void SendWhatDoesNotFit()
    {
        // Goes directly to the peer, because the typed Send couldn't carry values of the wrong
        // types. Each operation needs its attribute, as the code is read from it.
        foreach (var operation in operations)
            sender.Peer.SendOperation(operation.GetCustomAttribute<OperationAttribute>()!.Code, MakeTable(operation));
        sender.Ask(new UpdateGold());
    }

    /// <summary>
    /// Checks that each request got exactly one response. Clients assign responses in order, so all later ones would be wrong otherwise.
    /// </summary>
    public void CheckResponses()
    {
        // Settle sends another one of these.
        sender.Until(() => CountResponses(typeof(SetFirstTimeEvent)) == Rounds);
        // Comes after the wait above, since the additional response would take the count to Rounds
        // + 1 and the wait might miss the exact number.
        sender.Settle();
        // The server also sends some responses without a request.
        Type[] uncounted = [typeof(SetFirstTimeEvent), typeof(UpdateGold), typeof(ClaimPlayingNewGameRewardedGold)];
        // UpdateGold is also requested at the end of each round, so its count would not be Rounds
        // in any case. The names are part of the comparison to make a failure show which operation
        // it concerns.
        Assert.All(operations.Where(type => type.IsAssignableTo(typeof(IAnsweredOperation))).Except(uncounted),
            type => Assert.Equal((type.Name, Rounds), (type.Name, CountResponses(type))));

        int CountResponses(Type type) =>
            sender.Responses.Count(answer => (byte)answer.Code == type.GetCustomAttribute<OperationAttribute>()!.Code);
    }

    ParameterTable MakeTable(Type operation)
    {
        // The type argument of the first generic interface is the response. It is null for
        // operations without one, and OfType skips it below.
        var answer = operation.GetInterfaces().FirstOrDefault(part => part.IsGenericType)?.GetGenericArguments()[0];
        var table = new ParameterTable();
        // Leaves out about one key in ten. A third of the primitive parameters get a value of
        // their own type, but strings, enums and records aren't primitive and get any value. If
        // request and response share a key, the later value replaces the earlier one.
        foreach (var parameter in new[] { operation, answer }.OfType<Type>()
            .SelectMany(type => type.GetConstructors().SelectMany(constructor => constructor.GetParameters())))
            if (parameter.GetCustomAttribute<KeyAttribute>() is { } key && random.Next(10) > 0)
                table[key.Key] = random.Next(3) == 0 && parameter.ParameterType is { IsPrimitive: true } type
                    ? Make(type)
                    : MakeValue(depth: 0);
        return table;
    }

    /// <summary>
    /// The order of the cases matters: special types come before the general ones for enums, arrays
    /// and records, and a failed random condition falls through to these. A byte array is thus
    /// packed data in two of three cases and otherwise random bytes. The two key ranges of a
    /// ParameterTable don't overlap, so no key is added twice. The last case needs a public
    /// constructor, so a parameter type without one needs its own case above.
    /// </summary>
    object? Make(Type type) => type switch
    {
        _ when Nullable.GetUnderlyingType(type) is { } inner => random.Next(3) == 0 ? null : Make(inner),
        // Existing names with values that are nearly valid.
        _ when type == typeof(UpdateWorldObjectRunTimeData) && random.Next(4) > 0 =>
            new UpdateWorldObjectRunTimeData(sender.AvatarId, MakeLike(sender.World.WorldObjects[sender.AvatarId].RunTimeData)),
        _ when type == typeof(UpdateWorldObjectDataPartial) && random.Next(4) > 0
            && Any([.. sender.World.WorldObjects.Values]) is var thing => new UpdateWorldObjectDataPartial(thing.Id, MakeLike(thing.Data!)),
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
        _ when type == typeof(byte[]) && random.Next(3) > 0 => MakePacked(),
        _ when type == typeof(OrderedDictionary<int, int>) => new OrderedDictionary<int, int> { { Any(ids), Any(ids) } },
        { IsEnum: true } => Enum.ToObject(type, random.Next(40)),
        { IsArray: true } => MakeArray(type.GetElementType()!),
        _ => MakeRecord(type.GetConstructors().MaxBy(constructor => constructor.GetParameters().Length)!),
    };

    /// <summary>
    /// Has no depth limit, unlike MakeValue, so a record type that contains itself would never end.
    /// </summary>
    object MakeRecord(ConstructorInfo constructor) =>
        constructor.Invoke([.. constructor.GetParameters().Select(parameter => Make(parameter.ParameterType))]);

    /// <summary>
    /// Has 60 elements in one of four cases and 2 otherwise, but is never empty.
    /// </summary>
    Array MakeArray(Type type)
    {
        var array = Array.CreateInstance(type, random.Next(4) == 0 ? 60 : 2);
        for (int i = 0; i < array.Length; i++)
            array.SetValue(Make(type), i);
        return array;
    }

    /// <summary>Some of the same names, with other values of the same types.</summary>
    DataDictionary MakeLike(DataDictionary data)
    {
        var like = new DataDictionary();
        // Takes about a third of the names, so the result can be empty. Nested dictionaries are
        // mostly treated in the same way, which keeps their inner names valid too.
        foreach (var (name, value) in data)
            if (random.Next(3) == 0)
                like[name] = value switch
                {
                    DataDictionary inner when random.Next(4) > 0 => MakeLike(inner),
                    float number when random.Next(2) == 0 => number * Any(numbers),
                    int => random.Next(2) == 0 ? random.Next(40) : Any(ids),
                    _ => Make(value!.GetType()),
                };
        return like;
    }

    /// <summary>A hit, a cube, or a terrain event.</summary>
    byte[] MakePacked() => random.Next(3) switch
    {
        0 => [3, (byte)random.Next(60), .. BitConverter.GetBytes(Any(numbers))],
        1 => new CubeDelta(CubeAction.Added, MakeCell(), new CubeCell((byte)random.Next(70))).ToBytes(),
        _ => new ExplosionEvent((RuntimeEventType)random.Next(20),
            new Vector3(random.Next(-60, 60), random.Next(-9, 60), random.Next(-60, 60))).Data,
    };

    IntVector MakeCell() => new(random.Next(-30, 30), random.Next(-9, 30), random.Next(-30, 30));

    /// <summary>
    /// Writes one to four entries, but a name that is drawn twice replaces the earlier one. The
    /// depth is passed on unchanged, as MakeValue increases it.
    /// </summary>
    DataDictionary MakeData(int depth)
    {
        var data = new DataDictionary();
        for (int i = random.Next(4); i >= 0; i--)
            data[Any(texts)] = MakeValue(depth);
        return data;
    }

    /// <summary>
    /// Dictionaries stop nesting at depth 9, where the case for 0 no longer applies and an ID is
    /// used instead, as for 5.
    /// </summary>
    object MakeValue(int depth) => random.Next(7) switch
    {
        6 => MakePacked(),
        0 when depth < 9 => MakeData(depth + 1),
        1 => Any(numbers),
        2 => Any(texts),
        3 => (byte)random.Next(256),
        4 => random.Next(2) == 0,
        _ => Any(ids),
    };

    /// <summary>
    /// The array must not be empty, as index 0 would then be out of range.
    /// </summary>
    T Any<T>(T[] values) => values[random.Next(values.Length)];
}
