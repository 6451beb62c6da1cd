/*
 * Turns records of type T into message tables and back, with one MessageField per property that
 * carries a KeyAttribute. The static state is built once per T: the list of fields, a map from key
 * byte to field, and an empty record that serves as the template for reading. Write lets the
 * fields write themselves and fills in the number of entries afterwards. Read follows the keys in
 * the message, so entries may come in another order than they are written, and looks for missing
 * values at the end.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>Writes and reads records of one type, both whole messages and records inside them. Reflection runs once per type.</summary>
static class MessageCodec<T> where T : notnull
{
    static readonly MessageField<T>[] fields = FindFields();

    /// <summary>For each key, the index of its field plus 1; 0 for unknown keys.</summary>
    static readonly byte[] indexes = new byte[256];

    /// <summary>The initial state of a record before it is read.</summary>
    static readonly T empty = CreateEmpty();

    static MessageCodec()
    {
        // A field with several keys fills one slot per key: if fields[0] is a Vector3 at key 10,
        // indexes[10], [11] and [12] become 1.
        for (int i = 0; i < fields.Length; i++)
            for (int key = fields[i].Key; key < fields[i].Key + fields[i].Size; key++)
                indexes[key] = indexes[key] == 0 ? (byte)(i + 1)
                    : throw new InvalidOperationException(
                        $"{typeof(T).Name} has key {key} twice: {fields[indexes[key] - 1].Name} and {fields[i].Name}");
        // Write leaves extensions out if the receivers don't know them, and Read would reject a
        // record that lacks a required value.
        if (Array.Find(fields, static field => field is { IsExtension: true, IsOptional: false }) is { } required)
            throw new InvalidOperationException($"{required.Name} of {typeof(T).Name} is an extension, so it must be nullable");
    }

    public static void Write(MessageWriter writer, T record)
    {
        // Null values and extensions may be left out, so the count is only known after the loop.
        int start = writer.EnterUncounted();
        int count = 0;
        foreach (var field in fields)
            if (writer.UsesExtensions || !field.IsExtension)
                count += field.Write(writer, ref record);
        writer.Leave(start, count);
    }

    public static ParameterTable ToTable(T record)
    {
        var table = new ParameterTable(fields.Length);
        foreach (var field in fields)
            field.Put(ref record, table);
        return table;
    }

    /// <exception cref="ParameterException">A value is missing or has the wrong type.</exception>
    public static T Read(ref MessageReader reader)
    {
        // All records without values are equal.
        var record = typeof(T).IsValueType || fields.Length == 0 ? empty : (T)Copy(empty);
        var keys = new KeySet();
        for (int count = reader.EnterTable(); count > 0; count--)
        {
            byte key = reader.ReadKey(ref keys);
            // The value of an unknown key is read and dropped, which moves the reader on to the
            // next key.
            int index = indexes[key];
            if (index == 0)
                reader.ReadValue(reader.ReadTag());
            else if (!fields[index - 1].TryRead(ref reader, ref record, key))
                throw new ParameterException($"{fields[index - 1].Name} of {typeof(T).Name} has the wrong type");
        }
        reader.Leave();
        foreach (var field in fields)
            if (!field.IsComplete(in keys))
                throw new ParameterException($"{field.Name} of {typeof(T).Name} is missing");
        return record;
    }

    static MessageField<T>[] FindFields()
    {
        // Structs without values have no constructor.
        var parameters = typeof(T).GetConstructors().Take(1).SelectMany(constructor => constructor.GetParameters())
            .ToDictionary(parameter => parameter.Name!);
        // An attribute on a parameter of a positional record belongs to the parameter, not to the
        // property, so both are searched.
        return
        [
            .. from property in typeof(T).GetProperties()
               orderby property.MetadataToken
               let key = property.GetCustomAttribute<KeyAttribute>()
                   ?? parameters.GetValueOrDefault(property.Name)?.GetCustomAttribute<KeyAttribute>()
               where key != null
               select MessageField<T>.Of(property, key),
        ];
    }

    static T CreateEmpty()
    {
        if (typeof(T).IsValueType)
            return default!;
        var constructor = typeof(T).GetConstructors()[0];
        // Invoke turns null into the default value for parameters of value types. The constructor
        // has to accept such arguments.
        return (T)constructor.Invoke(new object?[constructor.GetParameters().Length]);
    }

    /// <summary>
    /// A shallow copy. Without it, the setters would change the shared empty record of a class.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "MemberwiseClone")]
    static extern object Copy(object original);
}
