/*
 * Gives highlight payloads a common type without members, so readers need the concrete type.
 */
namespace Pavuro.Model;

public abstract class HighlightPayloadBase;
