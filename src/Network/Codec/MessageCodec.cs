using System.Reflection;
using System.Runtime.CompilerServices;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>
/// Writes and reads records of one type: whole messages, and what stands in them. The declaration is looked through once.
/// </summary>
static class MessageCodec<T> where T : notnull
{
    static readonly MessageField<T>[] fields = FindFields();

    /// <summary>For each key the place of its field and 1 more; 0 for a key that nobody reads.</summary>
    static readonly byte[] places = new byte[256];

    /// <summary>What a record is before it is read.</summary>
    static readonly T empty = CreateEmpty();

    static MessageCodec()
    {
        for (int i = 0; i < fields.Length; i++)
            for (int key = fields[i].Key; key < fields[i].Key + fields[i].Size; key++)
                places[key] = places[key] == 0 ? (byte)(i + 1)
                    : throw new InvalidOperationException(
                        $"{typeof(T).Name} has key {key} twice: {fields[places[key] - 1].Name} and {fields[i].Name}");
        if (Array.Find(fields, static field => field is { IsExtension: true, IsOptional: false }) is { } required)
            throw new InvalidOperationException($"{required.Name} of {typeof(T).Name} is an extension, so it must be nullable");
    }

    public static void Write(MessageWriter writer, T record)
    {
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

    /// <exception cref="ParameterException">A value is missing, or has another type.</exception>
    public static T Read(ref MessageReader reader)
    {
        // Records without values are all the same.
        var record = typeof(T).IsValueType || fields.Length == 0 ? empty : (T)Copy(empty);
        var keys = new KeySet();
        for (int count = reader.EnterTable(); count > 0; count--)
        {
            byte key = reader.ReadKey(ref keys);
            int place = places[key];
            if (place == 0)
                reader.ReadValue(reader.ReadTag());
            else if (!fields[place - 1].TryRead(ref reader, ref record, key))
                throw new ParameterException($"{fields[place - 1].Name} of {typeof(T).Name} has another type");
        }
        reader.Leave();
        foreach (var field in fields)
            if (!field.IsComplete(in keys))
                throw new ParameterException($"{typeof(T).Name} has no {field.Name}");
        return record;
    }

    static MessageField<T>[] FindFields()
    {
        // A struct without values has no constructor.
        var parameters = typeof(T).GetConstructors().Take(1).SelectMany(constructor => constructor.GetParameters())
            .ToDictionary(parameter => parameter.Name!);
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
        return (T)constructor.Invoke(new object?[constructor.GetParameters().Length]);
    }

    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "MemberwiseClone")]
    static extern object Copy(object original);
}
