/*
 * Connects the properties of a record to their entries in a message. MessageCodec gets its fields
 * from MessageField.Of, which picks VectorField for Vector3 and Quaternion and ValueField for
 * other types. Both reach the property through typed delegates that are made once, so reflection
 * isn't needed per message. ValueField leaves the encoding to a ValueCodec, while VectorField
 * spreads its floats over consecutive keys. When reading, TryRead is called once per arriving key,
 * and IsComplete decides afterwards whether enough keys came.
 */
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>
/// The record is passed by reference because an instance method of a struct takes its instance that
/// way. In this form a delegate can be bound directly to the accessor.
/// </summary>
delegate TValue Getter<TRecord, TValue>(ref TRecord record);

/// <summary>
/// By reference, so that setting a property of a struct changes the caller's record and not a copy.
/// </summary>
delegate void Setter<TRecord, TValue>(ref TRecord record, TValue value);

/// <summary>One property of a record, with its key in messages.</summary>
abstract class MessageField<TRecord>(PropertyInfo property, KeyAttribute key)
{
    public string Name { get; } = property.Name;

    public byte Key { get; } = key.Key;

    public bool IsExtension { get; } = key.Extension;

    /// <summary>The number of keys that it uses.</summary>
    public virtual int Size => 1;

    /// <summary>Whether the value may be null. Null values are omitted, and unreadable values are read as null.</summary>
    public bool IsOptional { get; } = new NullabilityInfoContext().Create(property).ReadState == NullabilityState.Nullable;

    /// <summary>Returns the number of written entries.</summary>
    public abstract int Write(MessageWriter writer, ref TRecord record);

    /// <summary>Adds the value to a table without encoding it.</summary>
    public abstract void Put(ref TRecord record, ParameterTable table);

    /// <summary>Reads the value of one of the keys. Returns false if it has the wrong type.</summary>
    public abstract bool TryRead(ref MessageReader reader, ref TRecord record, byte key);

    public bool IsComplete(in KeySet keys)
    {
        // An optional field counts as left out if its first key is missing. Once that key is
        // there, the others are needed too: a Vector3 at key 10 with only keys 10 and 11 is
        // incomplete.
        if (IsOptional && !keys.Contains(Key))
            return true;
        for (int part = 0; part < Size; part++)
            if (!keys.Contains(Key + part))
                return false;
        return true;
    }

    public static MessageField<TRecord> Of(PropertyInfo property, KeyAttribute key)
    {
        // Only vectors are made with the unwrapped type, because TVector must be unmanaged and
        // VectorField handles null itself. ValueField gets the property's own type, such as int?
        // for an optional number.
        var type = Nullable.GetUnderlyingType(property.PropertyType) ?? property.PropertyType;
        var (create, made) = type == typeof(Vector3) || type == typeof(Quaternion)
            ? (nameof(CreateVector), type)
            : (nameof(CreateValue), property.PropertyType);
        // Creating instances by reflection would compile a wrapper for each constructor first, which is slow.
        return typeof(MessageField<TRecord>).GetMethod(create, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(made)
            .CreateDelegate<Func<PropertyInfo, KeyAttribute, MessageField<TRecord>>>()(property, key);
    }

    static MessageField<TRecord> CreateValue<TValue>(PropertyInfo property, KeyAttribute key) =>
        new ValueField<TRecord, TValue>(property, key);

    static MessageField<TRecord> CreateVector<TVector>(PropertyInfo property, KeyAttribute key) where TVector : unmanaged =>
        new VectorField<TRecord, TVector>(property, key);

    protected static Getter<TRecord, TValue> GetterOf<TValue>(PropertyInfo property)
    {
        // The accessor of a class takes the instance by value, so its delegate doesn't fit Getter
        // and needs the lambda below. SetterOf does the same.
        if (typeof(TRecord).IsValueType)
            return property.GetMethod!.CreateDelegate<Getter<TRecord, TValue>>();
        var get = property.GetMethod!.CreateDelegate<Func<TRecord, TValue>>();
        return (ref record) => get(record);
    }

    protected static Setter<TRecord, TValue> SetterOf<TValue>(PropertyInfo property)
    {
        if (typeof(TRecord).IsValueType)
            return property.SetMethod!.CreateDelegate<Setter<TRecord, TValue>>();
        var set = property.SetMethod!.CreateDelegate<Action<TRecord, TValue>>();
        return (ref record, value) => set(record, value);
    }
}

sealed class ValueField<TRecord, TValue> : MessageField<TRecord>
{
    readonly Getter<TRecord, TValue> get;
    readonly Setter<TRecord, TValue> set;
    readonly ValueCodec<TValue> form;

    public ValueField(PropertyInfo property, KeyAttribute key) : base(property, key)
    {
        get = GetterOf<TValue>(property);
        set = SetterOf<TValue>(property);
        form = key is JsonKeyAttribute ? new JsonCodec<TValue>(IsOptional) : ValueCodec.Of<TValue>();
    }

    public override int Write(MessageWriter writer, ref TRecord record)
    {
        var value = get(ref record);
        // The entry is left out, and the returned 0 keeps it out of the table's count. Null in a
        // property that isn't optional goes on to the codec.
        if (value is null && IsOptional)
            return 0;
        writer.WriteByte(Key);
        form.Write(writer, value);
        return 1;
    }

    public override void Put(ref TRecord record, ParameterTable table) => table[Key] = get(ref record);

    public override bool TryRead(ref MessageReader reader, ref TRecord record, byte key)
    {
        // Copies the whole reader, both position and depth, so an exception inside a nested table
        // can be undone completely.
        var start = reader;
        try
        {
            // A wrong type is an error only for a required value; an optional one stays null. The
            // reader isn't set back here, so form.TryRead must have moved past the value even when
            // it returns false.
            if (!form.TryRead(ref reader, out var value))
                return IsOptional;
            set(ref record, value);
        }
        catch (ParameterException) when (IsOptional)
        {
            // The value is optional, and the rest of the message may be valid.
            reader = start;
            // Skips the value from its tag on. A MalformedMessageException isn't caught, here or
            // above, and ends the reading of the message.
            reader.ReadValue(reader.ReadTag());
        }
        return true;
    }
}

/// <summary>
/// A position, direction, scale or rotation. Each component has its own key. Invalid numbers are replaced when writing and reading.
/// </summary>
sealed class VectorField<TRecord, TVector> : MessageField<TRecord> where TVector : unmanaged
{
    static readonly ValueCodec<float> form = ValueCodec.Of<float>();

    readonly Getter<TRecord, TVector?> get;
    readonly Setter<TRecord, TVector> set;

    public VectorField(PropertyInfo property, KeyAttribute key) : base(property, key)
    {
        // Brings both kinds of property to one form: get may return null, and set takes a vector
        // that exists.
        if (IsOptional)
        {
            var setOptional = SetterOf<TVector?>(property);
            get = GetterOf<TVector?>(property);
            set = (ref record, vector) => setOptional(ref record, vector);
        }
        else
        {
            var getAlways = GetterOf<TVector>(property);
            get = (ref record) => getAlways(ref record);
            set = SetterOf<TVector>(property);
        }
    }

    /// <summary>
    /// The number of floats in the vector: 12 / 4 = 3 for a Vector3 and 16 / 4 = 4 for a
    /// Quaternion.
    /// </summary>
    public override int Size => Unsafe.SizeOf<TVector>() / sizeof(float);

    public override int Write(MessageWriter writer, ref TRecord record)
    {
        if (get(ref record) is not { } vector)
            return 0;
        // A view of the local copy in memory order, so a Vector3 at key 10 writes X as 10, Y as 11
        // and Z as 12.
        var components = Components(ref vector);
        for (int i = 0; i < components.Length; i++)
        {
            writer.WriteByte((byte)(Key + i));
            form.Write(writer, QBMath.TryValidateFloat(components[i]));
        }
        return components.Length;
    }

    public override void Put(ref TRecord record, ParameterTable table)
    {
        if (get(ref record) is not { } vector)
            return;
        // The components go into the table as they are, without the TryValidateFloat of Write and
        // TryRead.
        var components = Components(ref vector);
        for (int i = 0; i < components.Length; i++)
            table[(byte)(Key + i)] = components[i];
    }

    public override bool TryRead(ref MessageReader reader, ref TRecord record, byte key)
    {
        // Unlike in ValueField, a component of the wrong type is an error even if the vector is
        // optional.
        if (!form.TryRead(ref reader, out float component))
            return false;
        // Each call brings one component, so the vector read so far is fetched, changed and stored
        // again. An optional vector starts from zeros at its first component.
        var vector = get(ref record) ?? default;
        Components(ref vector)[key - Key] = QBMath.TryValidateFloat(component);
        set(ref record, vector);
        return true;
    }

    /// <summary>
    /// Reinterprets the memory of the vector without copying, so writing to the span changes the
    /// variable that was passed. TVector has to consist of floats only.
    /// </summary>
    static Span<float> Components(ref TVector vector) => MemoryMarshal.Cast<TVector, float>(new Span<TVector>(ref vector));
}
