/*
 * Finds the progress of a step by its template ID, in a plain search through the list.
 */
#include "tutorial_data.hpp"

#include "engine/records/record_members.hpp"

template struct engine::RecordText<TutorialsData>;

std::shared_ptr<TutorialData> TutorialsData::Find(const std::string& templateID) const {
    // Entries may be null and are skipped.
    for (const auto& data : TutorialDatas)
        if (data && data->TemplateID == templateID) return data;
    return nullptr;
}

// Searching first keeps the IDs unique. Callers share the returned object, so a change of Solved
// reaches whoever watches it.
std::shared_ptr<TutorialData> TutorialsData::FindOrCreate(const std::string& templateID) {
    if (auto data = Find(templateID)) return data;
    TutorialDatas.push_back(std::make_shared<TutorialData>());
    TutorialDatas.back()->TemplateID = templateID;
    return TutorialDatas.back();
}
