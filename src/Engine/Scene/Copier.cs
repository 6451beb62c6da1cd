/*
 * Copies a scene object with its children and components in two passes. CopyTree first creates all
 * twins and records them in a dictionary, then CopyFields fills the components' fields, so that
 * references within the tree lead to the twins. WayOf decides by declared type how CopyValue
 * treats a value. The results of reflection are cached per type until ClearCache runs.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;
using System.Reflection.Metadata;
using System.Runtime.CompilerServices;

[assembly: MetadataUpdateHandler(typeof(Pavuro.Engine.Copier))]

namespace Pavuro.Engine;

/// <summary>
/// Copies templates and live objects. Copies of components get the public fields, the public settable properties, and private fields marked
/// <see cref="SettingAttribute"/>. Other private state is initialized as in a new component.
/// </summary>
static class Copier
{
    static readonly ConcurrentDictionary<Type, Field[]> fieldsByType = new();
    /// <summary>
    /// Each cached Field also holds a Way, so both caches must be cleared together.
    /// </summary>
    static readonly ConcurrentDictionary<Type, Way> ways = new();

    /// <summary>
    /// Counts objects and components together. After a larger copy the dictionary is dropped
    /// instead of kept, so that it doesn't hold on to its memory.
    /// </summary>
    const int MaxReusedCount = 100;

    /// <summary>The originals and their copies. Reused for the next copy.</summary>
    static Dictionary<EngineObject, EngineObject>? unusedList;

    /// <summary>
    /// Share passes the value on as it is, and Redirect replaces an engine object by its twin if
    /// there is one. The others build a new container and copy its contents, each in its own way.
    /// </summary>
    enum Way { Share, Redirect, Array, List, Dictionary, Fields }

    readonly record struct Field(FieldInfo Info, Way Way);

    /// <summary>Called by the runtime when types have been changed while the program runs.</summary>
    internal static void ClearCache(Type[]? changed)
    {
        fieldsByType.Clear();
        ways.Clear();
    }

    internal static SceneObject Copy(SceneObject source)
    {
        // Worlds consist of thousands of copies, so the dictionary is reused. If a component copies others while it is being created, a new
        // one is allocated.
        var copies = Interlocked.Exchange(ref unusedList, null) ?? new(ReferenceEqualityComparer.Instance);
        var copy = CopyTree(source, copies);
        // Runs when all twins exist, because a component may refer to one that comes later in the
        // tree.
        foreach (var (original, twin) in copies)
            if (original is Component)
                CopyFields(original, twin, original.GetType(), copies);
        if (copies.Count > MaxReusedCount)
            return copy;
        // Must be emptied before it is offered for reuse, or it would keep the objects alive and
        // mix them into the next copy.
        copies.Clear();
        unusedList = copies;
        return copy;
    }

    static SceneObject CopyTree(SceneObject source, Dictionary<EngineObject, EngineObject> copies)
    {
        var copy = new SceneObject(source.Name) { Layer = source.Layer, ActiveSelf = source.ActiveSelf };
        copies.Add(source, copy);
        var from = source.Transform;
        copy.Transform.SetLocal(from.LocalPosition, from.LocalRotation, from.LocalScale);
        copy.components.Reserve(source.components.Count);
        copy.Transform.children.Reserve(from.children.Count);
        foreach (var component in source.components)
        {
            // Doomed components and children get no twin. References to them still lead to the
            // originals.
            if (component.doomed)
                continue;
            var twin = (Component)Activator.CreateInstance(component.GetType(), nonPublic: true)!;
            // Object has no public setter, so CopyFields leaves it out and it must be set here.
            twin.Object = copy;
            copy.components.Add(twin);
            copy.rect ??= twin as Rect;
            copies.Add(component, twin);
        }
        foreach (var child in from.children)
            if (!child.Object.doomed)
                CopyTree(child.Object, copies).Transform.SetParentRaw(copy.Transform, -1);
        return copy;
    }

    static void CopyFields(object source, object target, Type type, Dictionary<EngineObject, EngineObject> copies)
    {
        // Writes to the fields directly, so property setters and their side effects, such as
        // ShapeChanged, don't run.
        foreach (var field in fieldsByType.GetOrAdd(type, FindFields))
            field.Info.SetValue(target, CopyValue(field.Info.GetValue(source), field.Way, copies));
    }

    static object? CopyValue(object? value, Way way, Dictionary<EngineObject, EngineObject> copies)
    {
        switch (way)
        {
            case Way.Redirect:
                // Transforms are not in the dictionary, so they are found through their objects. A
                // reference to something outside the copied tree stays as it is.
                if (value is Transform place)
                    return copies.TryGetValue(place.Object, out var owner) ? ((SceneObject)owner).Transform : place;
                return value is EngineObject reference && copies.TryGetValue(reference, out var twin) ? twin : value;
            case Way.Array when value is Array array:
                // The clone is enough for shared elements. Otherwise each element of a
                // one-dimensional array is replaced. Null arrays go to the default case and stay
                // null.
                var newArray = (Array)array.Clone();
                var elementWay = WayOf(array.GetType().GetElementType()!);
                if (elementWay != Way.Share && array.Rank == 1)
                    for (int i = 0; i < array.Length; i++)
                        newArray.SetValue(CopyValue(array.GetValue(i), elementWay, copies), i);
                return newArray;
            case Way.List when value is IList list:
                var newList = (IList)Activator.CreateInstance(value.GetType())!;
                var itemWay = WayOf(value.GetType().GetGenericArguments()[0]);
                foreach (var item in list)
                    newList.Add(CopyValue(item, itemWay, copies));
                return newList;
            case Way.Dictionary when value is IDictionary dictionary:
                var newDictionary = (IDictionary)Activator.CreateInstance(value.GetType())!;
                var types = value.GetType().GetGenericArguments();
                foreach (DictionaryEntry entry in dictionary)
                    newDictionary.Add(CopyValue(entry.Key, WayOf(types[0]), copies)!, CopyValue(entry.Value, WayOf(types[1]), copies));
                return newDictionary;
            case Way.Fields when value is not null:
                // No constructor runs here, so all instance fields are copied, private ones
                // included. The value stays boxed, which lets SetValue fill structs too.
                var twinValue = RuntimeHelpers.GetUninitializedObject(value.GetType());
                foreach (var field in AllFields(value.GetType()))
                    field.SetValue(twinValue, CopyValue(field.GetValue(value), WayOf(field.FieldType), copies));
                return twinValue;
            default:
                return value;
        }
    }

    static Field[] FindFields(Type type)
    {
        var fields = new List<Field>();
        // Reflection on a derived type leaves out the private fields of its base classes, so each
        // level is searched. Stopping before EngineObject gives the copy its own Id and
        // IsDestroyed.
        for (var level = type; level is not null && level != typeof(EngineObject); level = level.BaseType)
            foreach (var info in level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic
                | BindingFlags.DeclaredOnly))
                if (IsSetting(level, info))
                    fields.Add(new(info, WayOf(info.FieldType)));
        return [.. fields];
    }

    static bool IsSetting(Type owner, FieldInfo field)
    {
        if (field.IsPublic)
            return !field.IsInitOnly;
        if (field.IsDefined(typeof(SettingAttribute)))
            return true;
        // The value of an automatic property is in a field named <Name>k__BackingField.
        if (!field.Name.StartsWith('<') || field.Name.IndexOf('>') is not (> 1 and var end))
            return false;
        // For <Radius>k__BackingField, end is 7 and the name is Radius. Only a public setter makes
        // the property part of the copy.
        var property = owner.GetProperty(field.Name[1..end], BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly);
        return property?.SetMethod is { IsPublic: true };
    }

    /// <summary>
    /// The first match wins, so the order of the tests matters.
    /// </summary>
    static Way WayOf(Type type) => ways.GetOrAdd(type, static type =>
    {
        if (typeof(Asset).IsAssignableFrom(type))
            return Way.Share;
        // A field of an interface type or of type object may hold an engine object, which
        // CopyValue checks at run time. Any other value in it is shared.
        if (typeof(EngineObject).IsAssignableFrom(type) || type == typeof(Transform) || type.IsInterface || type == typeof(object))
            return Way.Redirect;
        // An array of assets is shared as a whole, while a list of assets becomes a new list with
        // the same items.
        if (type.IsArray)
            return typeof(Asset).IsAssignableFrom(type.GetElementType()) ? Way.Share : Way.Array;
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return Way.List;
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>))
            return Way.Dictionary;
        if (type.IsDefined(typeof(SettingAttribute), true))
            return Way.Fields;
        // Only structs with something to redirect or copy inside are taken apart, for example one
        // that holds a component. Others are copied whole by assignment, which is what Share means
        // for a struct.
        if (type is { IsValueType: true, IsPrimitive: false, IsEnum: false } && type.Namespace != typeof(Vector3).Namespace
            && HoldsReferences(type))
            return Way.Fields;
        return Way.Share;
    });

    /// <summary>
    /// Calls WayOf for the fields, which can lead back here for nested structs. This ends because a
    /// struct can't contain itself.
    /// </summary>
    static bool HoldsReferences(Type type) =>
        AllFields(type).Any(field => !field.FieldType.IsPrimitive && WayOf(field.FieldType) != Way.Share);

    static IEnumerable<FieldInfo> AllFields(Type type)
    {
        for (var level = type; level is not null && level != typeof(object) && level != typeof(ValueType); level = level.BaseType)
            foreach (var field in level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic
                | BindingFlags.DeclaredOnly))
                yield return field;
    }
}
