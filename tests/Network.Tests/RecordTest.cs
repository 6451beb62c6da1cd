/*
 * Checks that the message records agree with the protocol's codes and survive being written and
 * read. The record types are found by reflection, so a new one is tested without being listed
 * here. Sample builds a filled instance of such a type, and CheckRoundTrip writes it, reads it and
 * writes it again. Other tests use chosen records and hand-made tables to pin down what happens
 * with extensions, clashing keys, missing or mistyped values and damaged bytes.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using CsCheck;
using Pavuro.Model;

namespace Pavuro.Network.Tests;

/// <summary>Tests the messages that client and server share.</summary>
public class RecordTest
{
    // Codes without messages: their content is unknown.
    static readonly QBOperationCodes[] unusedOperations =
    [
        QBOperationCodes.AddPrototypeToInventory, QBOperationCodes.GetNextGameBatch, QBOperationCodes.SwitchAvatar,
        QBOperationCodes.JoinNotification,
        QBOperationCodes.Undefined, QBOperationCodes.Ping, QBOperationCodes.GetProperties, QBOperationCodes.SetProperties,
        QBOperationCodes.RaiseEvent,
        QBOperationCodes.Leave,
    ];

    /// <summary>
    /// A new event code needs either a record or an entry here, otherwise
    /// MessageCodes_InUse_HaveExactlyOneRecord fails.
    /// </summary>
    static readonly QBEventCodes[] unusedEvents =
    [
        QBEventCodes.NoCodeSet, QBEventCodes.UpdateNetworkInput, QBEventCodes.RegisterPrototype, QBEventCodes.UpdateTerrain,
        QBEventCodes.Clone,
        QBEventCodes.BlueprintCreationDone, QBEventCodes.SyncAvatarStatus, QBEventCodes.SwitchAvatar, QBEventCodes.StartRewardCountDown,
        QBEventCodes.RewardIsReady, QBEventCodes.NumberOfPendingRewards,
    ];

    /// <summary>
    /// IsDefined also finds attributes derived from CodeAttribute, so this covers operations and
    /// events alike.
    /// </summary>
    static readonly Type[] messages = [.. typeof(IOperation).Assembly.GetTypes().Where(type => type.IsDefined(typeof(CodeAttribute)))];

    /// <summary>
    /// Answer types are named only as the type argument of IOperation&lt;&gt;, so they are
    /// collected from the interfaces. Several operations may share one, hence Distinct.
    /// </summary>
    static IEnumerable<Type> Answers => messages.SelectMany(type => type.GetInterfaces()).Where(face => face.IsGenericType
        && face.GetGenericTypeDefinition() == typeof(IOperation<>)).Select(face => face.GetGenericArguments()[0]).Distinct();

    [Fact]
    public void MessageCodes_InUse_HaveExactlyOneRecord()
    {
        Check<OperationAttribute, IOperation>(Enum.GetValues<QBOperationCodes>().Except(unusedOperations).Select(code => (byte)code));
        Check<EventAttribute, IEvent>(Enum.GetValues<QBEventCodes>().Except(unusedEvents).Select(code => (byte)code));

        static void Check<TAttribute, TMessage>(IEnumerable<byte> named) where TAttribute : CodeAttribute
        {
            // A lookup, unlike a dictionary, accepts a code twice, so all clashes can be reported
            // together with the names of their records.
            var codes = messages.Where(typeof(TMessage).IsAssignableFrom)
                .ToLookup(type => type.GetCustomAttribute<TAttribute>()!.Code, type => type.Name);
            Assert.Empty(codes.Where(records => records.Count() > 1)
                .Select(records => $"{records.Key} for {string.Join(" and ", records)}"));
            // Only named codes without a record are reported here. Records whose code has no name
            // are judged by Message_CodeWithoutName_IsExtension.
            Assert.Empty(named.Except(codes.Select(records => records.Key)));
        }
    }

    /// <summary>The standard protocol has a name for each of its codes.</summary>
    [Fact]
    public void Message_CodeWithoutName_IsExtension() => Assert.All(messages, static type =>
    {
        var code = type.GetCustomAttribute<CodeAttribute>()!;
        // Operations and events number their codes separately, so the attribute's type decides
        // which enum to ask.
        bool hasName = code is OperationAttribute ? Enum.IsDefined((QBOperationCodes)code.Code) : Enum.IsDefined((QBEventCodes)code.Code);
        Assert.True(hasName != code.Extension, type.Name);
    });

    [Fact]
    public void Writer_ReceiverKnowsNoExtensions_LeavesThemOut()
    {
        var writer = new MessageWriter { UsesExtensions = false };
        // A message that is an extension as a whole comes back empty, so there is nothing to send.
        Assert.True(writer.Operation(new SetEditedObject(5)).IsEmpty);
        Assert.True(writer.Event(new WorldFull(WorldLimit.Cubes)).IsEmpty);

        var shop = new ShopListed(new() { { 7, new(1, 2, "Door", "", [], true, 5, 0, "Ann") } }, false);
        // The default writer keeps Maker, which proves that the null below comes from
        // UsesExtensions and not from a failed round trip.
        Assert.Equal("Ann", new MessageBody(new MessageWriter().Event(shop)[2..]).Read<ShopListed>().Items[7].Maker);
        Assert.Null(new MessageBody(writer.Event(shop)[2..]).Read<ShopListed>().Items[7].Maker);

        // Extensions can also be single entries of a table: Health stays and Deaths is dropped.
        var change = new UpdateWorldObjectRunTimeData(5, new() { { LiveValue.Health, 5f }, { LiveValue.Deaths, 1 } });
        Assert.Equal([LiveValue.Health], new MessageBody(writer.Operation(change)[2..]).Read<UpdateWorldObjectRunTimeData>().Data.Keys);
    }

    /// <summary>
    /// An extension may be left out, which a plain int can't express. The record's layout is
    /// checked in a static initializer, so the error arrives as a TypeInitializationException.
    /// </summary>
    [Fact]
    public void ExtensionKey_NotNullable_Throws() =>
        Assert.Throws<TypeInitializationException>(() => ParameterTable.From(new RequiredExtension(1)));

    /// <summary>Tests all types that messages can contain.</summary>
    [Fact]
    public void Records_AllTypes_AreWrittenAndRead()
    {
        var check = typeof(RecordTest).GetMethod(nameof(CheckRoundTrip), BindingFlags.Static | BindingFlags.NonPublic)!;
        // The types are known only at run time, so the generic method is built for each.
        // DoNotWrapExceptions lets a failed assertion appear as itself instead of inside a
        // TargetInvocationException. Knock is added by hand because it has no code attribute.
        foreach (var type in messages.Concat(Answers).Append(typeof(Knock)))
            check.MakeGenericMethod(type).Invoke(null, BindingFlags.DoNotWrapExceptions, null, [Sample(type)], null);
    }

    /// <summary>For tables whose keys depend on their content.</summary>
    [Fact]
    public void Record_InTable_IsWrittenAndRead()
    {
        var role = new SpawnRoleActivated(1, 2, new(3, 4, 5), Quaternion.Identity);
        var table = ParameterTable.From(role);
        // A record and the table made from it must give the same bytes, so either can be sent.
        Assert.Equal(new MessageWriter().Response(0, 0, role), new MessageWriter().Response(0, 0, table));
        Assert.Equal(role, table.Read<SpawnRoleActivated>());
        Assert.Equal(new PlayerNotice(5), ParameterTable.From(new PlayerNotice(5)).Read<PlayerNotice>());
        Assert.Throws<ParameterException>(() => table.Read<KillNotice>());
    }

    /// <summary>Vectors use several keys, so two keys can overlap unnoticed.</summary>
    [Fact]
    public void Record_KeyUsedTwice_Throws()
    {
        // A Vector3 takes three keys in a row, so Place at key 5 uses 5, 6 and 7, and Count claims
        // 7 again.
        var failure = Assert.Throws<TypeInitializationException>(() => ParameterTable.From(new Crowded(Vector3.Zero, 1)));
        Assert.Equal("Crowded has key 7 twice: Place and Count", failure.InnerException!.Message);
    }

    [Fact]
    public void ReadRecord_MissingOrMistypedValues_Throws()
    {
        // The position has keys 24 to 26 and may be absent while key 84 is false. The next case
        // shows that the order of keys is free and that unknown ones like 99 are ignored.
        Assert.Equal(new TransferOwnership(5, 1, false), Read(new() { { 22, 5 }, { 20, 1 }, { 84, false } }));
        Assert.Equal(new Vector3(1, 2, 3),
            Read(new() { { 26, 3f }, { 99, "unknown" }, { 22, 5 }, { 84, true }, { 20, 1 }, { 24, 1f }, { 25, 2f } }).Position);
        // With key 84 true, a position without its last part is refused, and NaN has its own
        // exception. Afterwards come a missing flag, a long in place of an int and a text in place
        // of a float.
        Assert.Throws<ParameterException>(() => Read(new() { { 22, 5 }, { 20, 1 }, { 84, true }, { 24, 1f }, { 25, 2f } }));
        Assert.Throws<InvalidFloatException>(() =>
            Read(new() { { 22, 5 }, { 20, 1 }, { 84, true }, { 24, float.NaN }, { 25, 2f }, { 26, 3f } }));
        Assert.Throws<ParameterException>(() => Read(new() { { 22, 5 }, { 20, 1 } }));
        Assert.Throws<ParameterException>(() => Read(new() { { 22, 5 }, { 20, 1L }, { 84, false } }));
        Assert.Throws<ParameterException>(() => Read(new() { { 22, 5 }, { 20, 1 }, { 84, true }, { 24, "here" }, { 25, 2f }, { 26, 3f } }));

        // An unreadable optional value doesn't invalidate the whole message.
        var setup = new PlayModeSetup { Body = 5, Players = new() { { 1, new() { Region = "en_US" } } } };
        // Key 13 holds the players by number, and key 224 of player 1 is JSON text. Replacing it
        // by JSON with a text for Gold makes Players null, while Body is still read as 5.
        var table = new MessageBody(new MessageWriter().Event(setup)[2..]).ReadTable();
        Assert.Equal("en_US", Join(table).Players![1].Region);
        ((ParameterTable)((OrderedDictionary<int, object>)table[13]!)[1])[224] = """{"Gold":"much"}""";
        Assert.Equal((5, null), (Join(table).Body, Join(table).Players));

        static PlayModeSetup Join(ParameterTable table) => new MessageBody(new MessageWriter().Event(61, table)[2..]).Read<PlayModeSetup>();

        static TransferOwnership Read(ParameterTable table) =>
            new MessageBody(new MessageWriter().Operation(6, table)[2..]).Read<TransferOwnership>();
    }

    /// <summary>
    /// Clients that send damaged data are disconnected, so reading a record must detect all damage that reading a table does.
    /// </summary>
    [Fact]
    public void ReadRecord_DamagedData_Throws()
    {
        var request = new RequestBuiltInItem(
            BuiltInItem.CubeModel, 5, new(1, 21, 0), 7, true, new(1, 2, 3), Quaternion.Identity, Vector3.One);
        byte[] good = new MessageWriter().Operation(request)[2..].ToArray();
        // Up to two bytes are overwritten and the end may be cut off. Both positions are drawn for
        // the full length, so they are checked against the shortened array before use.
        Gen.Select(Gen.Int[0, good.Length - 1], Gen.Byte, Gen.Int[0, good.Length - 1], Gen.Byte, Gen.Int[1, good.Length])
            .Sample((at, value, also, other, length) =>
        {
            byte[] bytes = good[..length];
            if (at < length)
                bytes[at] = value;
            if (also < length)
                bytes[also] = other;
            var body = new MessageBody(bytes);
            try
            {
                body.Read<RequestBuiltInItem>();
            }
            catch (Exception exception) when (exception is MalformedMessageException or ParameterException or InvalidFloatException)
            {
                // Rejecting the data is a valid result. Only when the record was accepted must
                // ReadTable accept the same bytes, as an exception from it fails the sample.
                return;
            }
            body.ReadTable();
        }, iter: 100_000, threads: 1);
    }

    static void CheckRoundTrip<T>(T record) where T : notnull
    {
        // Bytes are compared instead of records, because record equality compares arrays and
        // dictionaries by reference. The parameters of a response start at byte 4, not at 2 as in
        // events and operations.
        byte[] sent = new MessageWriter().Response(0, 0, record).ToArray();
        Assert.Equal(sent, new MessageWriter().Response(0, 0, new MessageBody(sent.AsSpan(4)).Read<T>()));
    }

    /// <summary>Creates a value in which nothing is null or default.</summary>
    static object Sample(Type type)
    {
        // Simple types come first, since the general path below calls constructors and would not
        // suit them. That path calls Sample for each constructor parameter, so a type that
        // contains itself would never end.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string) || type == typeof(object))
            return "text";
        // GetValues sorts by value, so the last one differs from 0 if the enum has any such
        // member.
        if (type.IsEnum)
            return Enum.GetValues(type).Cast<object>().Last();
        // ChangeType turns 1 into the wanted type, for example true for bool.
        if (type.IsPrimitive)
            return Convert.ChangeType(1, type);
        if (type == typeof(Vector3) || type == typeof(Quaternion))
            return type == typeof(Vector3) ? new Vector3(1, 2, 3) : new Quaternion(1, 2, 3, 4);
        if (type == typeof(ParameterTable) || type == typeof(DataDictionary))
            return type == typeof(ParameterTable) ? new ParameterTable { { 1, 2 } } : new DataDictionary { { "a", 2 } };
        if (type == typeof(InteractionData))
            return new InteractionData(InteractionPackageType.SixShooterHit, new Vector3(1, 2, 3));
        if (type.IsArray)
        {
            var array = Array.CreateInstance(type.GetElementType()!, 2);
            for (int i = 0; i < array.Length; i++)
                array.SetValue(Sample(type.GetElementType()!), i);
            return array;
        }
        // Structs without a declared constructor, such as Knock, list none, so they are created by
        // Activator. Collections get their constructor without parameters, and positional records
        // the one with their values.
        if (type.GetConstructors().MinBy(constructor => constructor.GetParameters().Length) is not { } constructor)
            return Activator.CreateInstance(type)!;
        object sample = constructor.Invoke([.. constructor.GetParameters().Select(parameter => Sample(parameter.ParameterType))]);
        // An empty table would leave the type of its entries untested.
        if (sample is IDictionary dictionary && type.IsGenericType && type.GetGenericTypeDefinition() == typeof(OrderedDictionary<,>))
            dictionary.Add(3, Sample(type.GetGenericArguments()[1]));
        // An attribute on a positional parameter belongs to the parameter and not to its property,
        // so this finds the properties that the constructor didn't fill. The sample is boxed, so
        // setting them works for structs too.
        foreach (var property in type.GetProperties().Where(property => property.IsDefined(typeof(KeyAttribute))))
            property.SetValue(sample, Sample(property.PropertyType));
        return sample;
    }

    /// <summary>Frequent and without values.</summary>
    readonly record struct Knock : IOperation;

    /// <summary>
    /// Breaks the rule that an extension must be nullable, for ExtensionKey_NotNullable_Throws.
    /// </summary>
    sealed record RequiredExtension([Key(5, Extension = true)] int Count);

    sealed record Crowded([Key(5)] Vector3 Place, [Key(7)] int Count);
}
