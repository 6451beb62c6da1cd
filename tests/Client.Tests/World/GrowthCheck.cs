using System.Collections;
using System.Reflection;

namespace Pavuro.Client.Tests.World;

/// <summary>
/// Finds collections and events of the client that keep growing. Call <see cref="FindGrowing"/> repeatedly, always in the same situation.
/// </summary>
sealed class GrowthCheck
{
    /// <summary>
    /// A collection that was larger in each of this many consecutive calls keeps growing. Pools reach several new maximums by chance.
    /// </summary>
    const int Calls = 8;

    readonly Dictionary<Type, FieldInfo[]> fields = [];
    readonly Queue<Dictionary<string, int>> counts = [];

    /// <summary>A field with a collection, an event or another object, and the field that leads to it.</summary>
    sealed record Place(string Name, object Value, Place? Before)
    {
        public override string ToString() => Before is null ? Name : $"{Name} < {Before}";
    }

    /// <summary>Returns the sizes of each growing collection, and how the client reaches it.</summary>
    public string[] FindGrowing()
    {
        var places = new Dictionary<string, Place>();
        counts.Enqueue(Count(places));
        if (counts.Count < Calls)
            return [];
        string[] growing = [.. places.Keys
            .Select(name => (Name: name, Sizes: counts.Select(count => count.GetValueOrDefault(name)).ToArray()))
            .Where(entry => entry.Sizes.Zip(entry.Sizes.Skip(1)).All(pair => pair.First < pair.Second))
            .Select(entry => $"{string.Join(", ", entry.Sizes)} in {places[entry.Name]}")];
        counts.Dequeue();
        return growing;
    }

    /// <summary>The number of elements and listeners that the client can reach, by field.</summary>
    Dictionary<string, int> Count(Dictionary<string, Place> places)
    {
        var count = new Dictionary<string, int>();
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var ahead = new Queue<Place>();
        foreach (var field in AppDomain.CurrentDomain.GetAssemblies().Where(IsClient).SelectMany(assembly => assembly.GetTypes())
            .Where(type => !type.ContainsGenericParameters)
            .SelectMany(type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)))
            if (!field.IsLiteral && HoldsReferences(field.FieldType))
                Visit($"{field.DeclaringType!.Name}.{field.Name}", field.GetValue(null), null);
        while (ahead.TryDequeue(out var place))
        {
            var (name, value, _) = place;
            var type = value.GetType();
            if (value is Delegate listeners)
            {
                Add(place, listeners.GetInvocationList().Length);
                foreach (var listener in listeners.GetInvocationList())
                    Visit(name, listener.Target, place);
            }
            else if (value is IEnumerable elements && !IsClient(type.Assembly))
            {
                // Caches for types are limited.
                if (type.GetProperty("Count")?.GetValue(value) is int size && type.GetGenericArguments().FirstOrDefault() != typeof(Type))
                    Add(place, size);
                if (type.IsArray || Array.Exists(type.GetGenericArguments(), HoldsReferences))
                    foreach (object? element in elements)
                        Visit(name, element, place);
            }
            else if (type.IsValueType || IsClient(type.Assembly))
            {
                foreach (var field in FieldsOf(type))
                    Visit(type.IsGenericType ? name : $"{field.DeclaringType!.Name}.{field.Name}", field.GetValue(value), place);
            }
        }
        return count;

        void Add(Place place, int more)
        {
            count[place.Name] = count.GetValueOrDefault(place.Name) + more;
            places[place.Name] = place;
        }

        void Visit(string name, object? value, Place? before)
        {
            if (value is not (null or MemberInfo) && HoldsReferences(value.GetType()) && (value.GetType().IsValueType || seen.Add(value)))
                ahead.Enqueue(new(name, value, before));
        }
    }

    /// <summary>The server runs on its own threads.</summary>
    static bool IsClient(Assembly assembly) =>
        assembly.GetName().Name is { } name && name.StartsWith("Pavuro.") && name is not ("Pavuro.Client.Tests" or "Pavuro.Server");

    /// <summary>Whether it is worth looking inside.</summary>
    bool HoldsReferences(Type type) => type != typeof(string) && !type.IsPrimitive && !type.IsEnum && !type.IsPointer && !type.IsByRefLike
        && (type.IsArray ? HoldsReferences(type.GetElementType()!) : !type.IsValueType || FieldsOf(type).Length > 0);

    FieldInfo[] FieldsOf(Type type)
    {
        if (fields.TryGetValue(type, out var known))
            return known;
        fields[type] = [];
        var found = new List<FieldInfo>();
        for (var part = type; part != null; part = part.BaseType)
            found.AddRange(part.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .Where(field => HoldsReferences(field.FieldType)));
        return fields[type] = [.. found];
    }
}
