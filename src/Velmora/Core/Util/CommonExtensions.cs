using System.Diagnostics.CodeAnalysis;

namespace Velmora.Core.Util;

/// <summary>Small operations on collections, texts and scene objects that the whole game uses.</summary>
public static partial class CommonExtensions
{
    public static bool IsNullOrEmpty([NotNullWhen(false)] this string? text) => string.IsNullOrEmpty(text);

    public static bool IsNullOrEmpty<T>([NotNullWhen(false)] this IEnumerable<T>? items) => items is null || !items.Any();

    public static void ForEach<T>(this IEnumerable<T> items, Action<T> action)
    {
        foreach (T item in items)
            action(item);
    }

    public static void ForEachWithIndex<T>(this IEnumerable<T> items, Action<T, int> action)
    {
        foreach ((int index, T item) in items.Index())
            action(item, index);
    }

    /// <summary>Calls the predicate with each item until it says yes.</summary>
    public static void ForEachUntil<T>(this IEnumerable<T> items, Predicate<T> isLast)
    {
        foreach (T item in items)
        {
            if (isLast(item))
                return;
        }
    }

    /// <summary>The item at the index, or the default outside the array.</summary>
    public static T GetOrDefault<T>(this T[] items, int index, T defaultValue) =>
        index >= 0 && index < items.Length ? items[index] : defaultValue;

    public static T[] SubArray<T>(this T[] items, int start, int length) => items.AsSpan(start, length).ToArray();

    /// <summary>Inserts behind all items of the same or a lower order; false when the item is in the list already.</summary>
    public static bool InsertByOrder<T>(this List<T> items, T item, Func<T, int> orderOf)
    {
        if (items.Contains(item))
            return false;

        int order = orderOf(item);
        int next = items.FindIndex(other => orderOf(other) > order);
        items.Insert(next < 0 ? items.Count : next, item);
        return true;
    }

    /// <summary>
    /// In a list that is drawn from its beginning on, brings the second item just in front of the first, unless it is in front of it
    /// already. Where one of them is missing (-1), the first goes behind all others, or the second in front of them. False when
    /// nothing moved.
    /// </summary>
    public static bool Reorder<T>(this List<T> items, int first, int second)
    {
        (int from, int to) = second < 0 ? (first, 0) : first < 0 ? (second, items.Count - 1) : (second, Math.Max(first, second));
        return from >= 0 && items.Move(from, to);
    }

    /// <summary>Takes an item out and puts it in again elsewhere; false when it is there already.</summary>
    public static bool Move<T>(this List<T> items, int from, int to)
    {
        if (from == to)
            return false;

        T item = items[from];
        items.RemoveAt(from);
        items.Insert(to, item);
        return true;
    }

    public static T PeekOrDefault<T>(this Stack<T> stack, T defaultValue) => stack.TryPeek(out T? top) ? top : defaultValue;

    public static T PopOrDefault<T>(this Stack<T> stack, T defaultValue) => stack.TryPop(out T? top) ? top : defaultValue;

    /// <summary>The number with a comma between thousands.</summary>
    public static string FormatThousands(this int number) => number.ToString("#,0");

    public static string FirstCharToUpper(this string text) => text.Length == 0 ? "" : char.ToUpperInvariant(text[0]) + text[1..];

    public static bool ContainsAny(this string text, IEnumerable<string> parts) => parts.Any(text.Contains);

    /// <summary>The path without the last extension of its file name.</summary>
    public static string PathWithoutExtension(this string path) =>
        Path.Combine(Path.GetDirectoryName(path) ?? "", Path.GetFileNameWithoutExtension(path));
}
