/*
 * Declares an area content type that adds nothing to AreaContent.
 */
namespace Pavuro.Content;

sealed class WardrobeContent : AreaContent;
