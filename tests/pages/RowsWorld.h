// The small body, with a group of muscles and a joint in its content.
#pragma once

#include "../body/BodyWorld.h"

class RowsWorld : public BodyWorld {
protected:
    RowsWorld() {
        // The muscles are cleared first, which frees ids 1 to 4 and keeps other muscles out of the
        // lists. Rows that only head a group have no object_id.
        Run(R"(
            DELETE FROM content_muscular;
            INSERT INTO content_muscular (id, object_id, latin, en, custom_hierarchy, main_group, muscle_group, parent,
                                          en_description, en_origin, clinical_notes, cell_type) VALUES
                (1, NULL, 'Membrum', 'Limb', '1', 'Limb', NULL, NULL, 'All of it.', NULL, NULL, 1),
                (2, NULL, 'Anterior', 'Front', '1.1', 'Limb', 'Front', 'Membrum', 'Before.', NULL, NULL, 1),
                (3, 'm. rectus', 'M. rectus', 'Rectus', '1.1.1', 'Limb', 'Front', 'Anterior', 'Straight.', 'Hip', 'Tears.', 0),
                (4, 'm. sartorius', '', 'Tailor', '1.1.2', 'Limb', 'Front', 'Anterior', '', 'Spine', 'Long.', 0);
            INSERT INTO content_connective (id, object_id, joint, group_name, parent, custom_hierarchy, latin, name,
                                            description, cell_type) VALUES
                (1, NULL, 'Hip', NULL, NULL, '1', 'Coxa', 'Hip', '', 1),
                (2, 'capsula', 'Hip', 'Bands', 'Coxa', '1.1', 'Capsula', 'Capsule', 'Tight.', 0),
                (3, 'lig. inguinale', 'Hip', 'Bands', 'Coxa', '2', 'Ligamentum', 'Band', '', 0);
            INSERT INTO LocalizationData (LanguageCode, Key, Value) VALUES (1, 'ClinicalNotes_Headline', 'Notes'),
                (1, 'Learning_List_Muscles', 'Muscles'), (1, 'Learning_Description', 'Description'),
                (1, 'GeneralDescription_Headline_Bones', 'Bones'), (1, 'MuscleCell_Origin', 'Origin'),
                (1, 'MuscleCell_Origin_Short', 'O');
        )");
        // Tests without a database may have taken the texts away.
        atlas::LocalizationManager::SetContentProvider(
            [] { return atlas::ContentWrapper::Instance().GetLocalizationContent(); });
        // Comes last, when the rows are stored and the texts have their provider.
        Body();
    }

    // Sets the English name, the description and the key on an empty content; a test that needs a
    // Latin name, an id or a parent adds it.
    template <class Content>
    static std::shared_ptr<Content> Made(std::string name, std::string description = "", std::string key = "") {
        auto content = atlas::AbstractObjectContent::EmptyObjectContent<Content>();
        content->SetEnglish(std::move(name));
        content->SetEnglishDescription(std::move(description));
        content->CustomHierarchy = std::move(key);
        return content;
    }
};
