/*
 * Finds out by reflection which step callbacks a component type overrides, once per type, and
 * caches the answer. Loop.Refresh uses it to choose the step lists that a component joins.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Pavuro.Engine;

/// <summary>Which per-step callbacks a component type overrides, so that only those are called.</summary>
readonly record struct CallbackKinds(bool Fixed, bool Frame, bool Late)
{
    static readonly ConcurrentDictionary<Type, CallbackKinds> byType = new();

    internal static CallbackKinds Of(Component component) => byType.GetOrAdd(component.GetType(), static type =>
        new(Overrides(type, nameof(Component.FixedUpdate)), Overrides(type, nameof(Component.Update)), Overrides(type, nameof(Component.LateUpdate))));

    /// <summary>
    /// GetMethod finds the most derived version, so an override inherited from an intermediate
    /// class counts too.
    /// </summary>
    static bool Overrides(Type type, string name) =>
        type.GetMethod(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType != typeof(Component);
}
